/*
 * Measures ping time, frame rate and memory and passes them to the handler as log messages.
 * start() begins the frame count and the minute timer; ping() notes the time, and pinged() must
 * follow it to work out the delay and report.
 */
#include "client/protocol/ShellStats.h"

#include "client/core/time/EnterFrameHelper.h"
#include "client/core/time/Time.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Clock.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

// The milliseconds are cut to 32 bits and wrap after about 49 days. Unsigned differences survive
// that: from 4294967290 to 10 is 16 ms.
std::uint32_t ShellStats::now() { return std::uint32_t(std::int64_t(runtime::Clock::now())); }

static constexpr std::uint32_t kLongest = 15 * kMinutes;  // beyond it the device slept

void ShellStats::start(const runtime::Callback<void()>& ping) {
    startTime_ = framesSince_ = now();
    EnterFrameHelper::addListener({this, [this] { ++frames_; }});
    minute_ = runtime::make<runtime::Timer>(kMinutes, 0, runtime::Listener(this, [ping] { ping(); }));
    minute_->start();
}

int ShellStats::takeFrameRate() {
    const std::uint32_t time = now() - std::exchange(framesSince_, now());
    // 3600 frames in 60000 ms give 60; the minimum of 1 ms avoids a division by zero.
    return int(std::exchange(frames_, 0) * 1000.0 / std::max(time, 1u));
}

void ShellStats::ping(const std::function<void()>& send) {
    pingTime_ = now();
    send();
}

void ShellStats::pinged() {
    const std::uint32_t time = now() - pingTime_;
    Output::info("Ping: " + std::to_string(time) + " ms, sent " + std::to_string(ClientSocket::getTotalBytesSent()) +
                 ", received " + std::to_string(ClientSocket::getTotalBytesReceived()));
    // Taken before the return below, so that a skipped report still starts a new counting period.
    const int frames = takeFrameRate();
    if (time > kLongest || !handler_) return;
    handler_->sendLogMessage("Shell: Ping", "ping time", std::int32_t(time));
    handler_->sendLogMessage("Shell: Memory", "megabytes", std::int32_t(runtime::DeviceServices::memoryInUse()));
    handler_->sendLogMessage("Shell: Frames", "frame rate", frames);
}

void ShellStats::sendLoadTime(const char* text, std::uint32_t ms) {
    if (ms <= kLongest && handler_) handler_->sendLogMessage(text, "load time", std::int32_t(ms));
}

}  // namespace zantalia
