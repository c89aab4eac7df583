#include "client/world/FrameMonitor.h"

#include "client/core/time/EnterFrameHelper.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/rooms/Room.h"
#include "client/world/WorldClient.h"
#include "runtime/Clock.h"

namespace zantalia {

static constexpr int kFramesInBlock = 32;
static constexpr double kStall = 5000;

FrameMonitor::FrameMonitor(const WorldClient& world)
    : world_(world), blockStart_(runtime::Clock::now()), lastFrame_(blockStart_) {
    EnterFrameHelper::addListener({this, &FrameMonitor::onFrame});
}

void FrameMonitor::onFrame() {
    double now = runtime::Clock::now();
    double gap = now - std::exchange(lastFrame_, now);
    if (gap > kStall && world_.getRoom()) CrashReportMobile::writeCrashWarning(world_.getRoom()->name(), int(gap));
    if (++frames_ % kFramesInBlock != 0 || now <= blockStart_) return;
    average_ = (average_ + kFramesInBlock * 1000 / (now - blockStart_)) / 2;
    blockStart_ = now;
}

}  // namespace zantalia
