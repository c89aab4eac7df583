#pragma once
#include "runtime/Ref.h"

namespace zantalia {

class WorldClient;

// Counts the frames, and reports those that came far too late.
class FrameMonitor : public runtime::Shared {
public:
    explicit FrameMonitor(const WorldClient& world);
    double getFPS() const { return average_; }

private:
    void onFrame();

    const WorldClient& world_;
    int frames_ = 0;
    double blockStart_, lastFrame_;
    double average_ = 20;
};

}  // namespace zantalia
