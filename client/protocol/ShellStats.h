#pragma once
#include <cstdint>
#include <functional>

#include "client/protocol/MessageHandler.h"

namespace zantalia {

// How long things take that players wait for, for the server's log.
class ShellStats : public runtime::Shared {
public:
    // The shell's handler sends the lines.
    explicit ShellStats(MessageHandler* handler) : handler_(handler) {}

    void start();  // the splash picture goes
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

    runtime::Weak<MessageHandler> handler_;
    std::uint32_t startTime_ = 0, pingTime_ = 0, miniProfileStartTime_ = 0;
};

}  // namespace zantalia
