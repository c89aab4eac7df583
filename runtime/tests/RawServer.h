#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <string_view>
#include <thread>

namespace runtime {

// A peer that does as it likes: each connection runs the script on a thread, with plain socket calls.
class RawServer {
public:
    explicit RawServer(std::function<void(int socket)> script);
    ~RawServer();
    int port() const { return port_; }
    std::string url(std::string_view path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + std::string(path);
    }

    // False when the other side has gone.
    static bool say(int socket, std::string_view bytes);
    // Waits until the other side closes.
    static void waitForEnd(int socket);

private:
    int listener_;
    int port_ = 0;
    std::thread thread_;
};

// Speaks TLS as "localhost", with a certificate that nobody vouches for: says "hello", then repeats what it hears. The
// certificate is written to a file for whoever wants to trust it.
std::function<void(int socket)> untrustedTls(const std::string& certificateFile = {});

}  // namespace runtime
