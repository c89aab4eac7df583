#include "client/protocol/ShellStats.h"

#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Clock.h"

namespace zantalia {

std::uint32_t ShellStats::now() {
    return std::uint32_t(std::int64_t(runtime::Clock::now()));
}

void ShellStats::start() {
    startTime_ = now();
}

void ShellStats::ping(const std::function<void()>& send) {
    pingTime_ = now();
    send();
}

void ShellStats::pinged() {
    Output::info("Ping: " + std::to_string(now() - pingTime_) + " ms, sent " +
                 std::to_string(ClientSocket::getTotalBytesSent()) + ", received " +
                 std::to_string(ClientSocket::getTotalBytesReceived()));
}

void ShellStats::sendLoadTime(const char* text, std::uint32_t ms) {
    constexpr std::uint32_t longest = 900000;  // beyond it the device slept
    if (ms <= longest && handler_) handler_->sendLogMessage(text, "load time", std::int32_t(ms));
}

}  // namespace zantalia
