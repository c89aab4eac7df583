#pragma once
#include <cstdint>
#include <functional>

#include "client/protocol/MessageHandler.h"
#include "runtime/Timer.h"

namespace zantalia {

// How the program fares for its player, for the server's log: how long he waits for things, and once a minute how far
// the server is, how much memory is in use and how many frames a second there are.
class ShellStats : public runtime::Shared {
public:
    // The shell's handler sends the lines.
    explicit ShellStats(MessageHandler* handler) : handler_(handler) {}

    // The splash picture goes. `ping` is called once a minute.
    void start(const runtime::Callback<void()>& ping);
    std::uint32_t startTime() const { return startTime_; }
    // Sends a ping; pinged() logs how long the answer took.
    void ping(const std::function<void()>& send);
    void pinged();

    std::uint32_t miniProfileStartTime() const { return miniProfileStartTime_; }
    void setMiniProfileStartTime(std::uint32_t time) { miniProfileStartTime_ = time; }
    void onProfileLoaded(std::uint32_t ms) { sendLoadTime("Shell: Profile", ms); }
    void onAccountCenterLoaded(std::uint32_t ms) { sendLoadTime("Shell: AccountCenter", ms); }
    void onPrizeWheelLoaded(std::uint32_t ms) { sendLoadTime("Shell: Prize Wheel", ms); }
    void onWorldMapLoaded(std::uint32_t ms) { sendLoadTime("Shell: WorldMap", ms); }

    static std::uint32_t now();

private:
    void sendLoadTime(const char* text, std::uint32_t ms);
    int takeFrameRate();

    runtime::Weak<MessageHandler> handler_;
    runtime::Ref<runtime::Timer> minute_;
    std::uint32_t startTime_ = 0, pingTime_ = 0, miniProfileStartTime_ = 0;
    int frames_ = 0;  // since then:
    std::uint32_t framesSince_ = 0;
};

}  // namespace zantalia
