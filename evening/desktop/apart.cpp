#include "evening/apart.h"

#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

std::string apart(const std::function<std::string()>& play) {
    int ends[2];
    std::fflush(nullptr);
    const pid_t child = pipe(ends) == 0 ? fork() : -1;
    if (child < 0) throw std::runtime_error("Can't start another process");
    if (child == 0) {
        std::string words;
        try {
            words = play();
        } catch (const std::exception& error) {
            words = error.what();
        }
        std::fflush(nullptr);
        const bool fSaid = write(ends[1], words.data(), words.size()) == ssize_t(words.size());
        std::_Exit(fSaid ? 0 : 1);  // as the program itself ends: its statics have no order
    }
    close(ends[1]);
    std::string words;
    char bytes[4096];
    for (ssize_t size; (size = read(ends[0], bytes, sizeof bytes)) > 0;) words.append(bytes, std::size_t(size));
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) return strsignal(WTERMSIG(status));
    return status && words.empty() ? "It ended too early" : words;
}

int beside(const std::function<void(int line)>& play) {
    int ends[2];
    std::fflush(nullptr);
    const pid_t child = socketpair(AF_UNIX, SOCK_STREAM, 0, ends) == 0 ? fork() : -1;
    if (child < 0) throw std::runtime_error("Can't start another process");
    close(ends[child == 0 ? 0 : 1]);
    if (child > 0) return ends[0];
    play(ends[1]);
    std::_Exit(0);
}

static constexpr const char* kGone = "The other player's process is gone";

void sendOn(int line, const std::string& bytes) {
    for (std::size_t sent = 0; sent < bytes.size();) {
        const ssize_t more = send(line, bytes.data() + sent, bytes.size() - sent, MSG_NOSIGNAL);
        if (more <= 0) throw std::runtime_error(kGone);
        sent += std::size_t(more);
    }
}

std::string receiveOn(int line) {
    char bytes[1 << 14];
    const ssize_t size = recv(line, bytes, sizeof bytes, 0);
    if (size <= 0) throw std::runtime_error(kGone);
    return {bytes, std::size_t(size)};
}

void endIfHanging(unsigned seconds) {
    constexpr unsigned kBusiest = 10;  // times slower
    const rlimit work{seconds, RLIM_INFINITY};
    (void)setrlimit(RLIMIT_CPU, &work);
    alarm(kBusiest * seconds);
}
