#include "runtime/Crash.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <cstring>
#include <utility>

namespace runtime {

static std::string crashBuilt;
static int crashLog = -1;

// Takes no memory: that may be what broke.
static void tellCrash(int signal) {
    const int files[] = {STDERR_FILENO, crashLog};
    for (const int file : files) {
        for (const char* part : {"Crashed: ", sigdescr_np(signal), ", ", crashBuilt.c_str(), "\n"}) {
            [[maybe_unused]] const ssize_t written = write(file, part, std::strlen(part));
        }
    }
    constexpr int kMost = 64;
    void* calls[kMost];
    const int count = backtrace(calls, kMost);
    // The first ones are this function, the signal and the place itself. Of all others it is where they would go on,
    // which may be another line.
    for (int i = 3; i < count; ++i) calls[i] = static_cast<char*>(calls[i]) - 1;
    for (const int file : files) backtrace_symbols_fd(calls, count, file);
    raise(signal);
}

void tellCrashes(const std::string& built) {
    crashBuilt = built;
    static char place[1 << 16];  // endless recursion leaves none of the usual
    const stack_t stack{.ss_sp = place, .ss_flags = 0, .ss_size = sizeof(place)};
    sigaltstack(&stack, nullptr);
    void* call;
    backtrace(&call, 1);  // the first one takes memory
    struct sigaction tell = {}, other = {};
    tell.sa_handler = &tellCrash;
    tell.sa_flags = SA_ONSTACK | SA_RESETHAND;
    for (const int signal : {SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV}) {
        sigaction(signal, nullptr, &other);
        if (other.sa_handler == SIG_DFL) sigaction(signal, &tell, nullptr);  // a sanitizer says more
    }
}

void tellCrashesIn(int log) { close(std::exchange(crashLog, fcntl(log, F_DUPFD_CLOEXEC, 0))); }

[[gnu::noinline]] std::vector<void*> callers(int most) {
    std::vector<void*> calls(std::size_t(most) + 1);
    calls.resize(std::size_t(backtrace(calls.data(), most + 1)));
    if (!calls.empty()) calls.erase(calls.begin());  // this function
    return calls;
}

std::string placeOf(void* call) {
    char** found = backtrace_symbols(&call, 1);
    const std::string place = found ? *found : "";
    std::free(found);
    return place;
}

const char* functionOf(void* call) {
    Dl_info info;
    return dladdr(call, &info) ? info.dli_sname : nullptr;
}

}  // namespace runtime
