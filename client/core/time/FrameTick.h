#pragma once
#include <functional>

namespace zantalia {

// The program's share of each frame tick, after the display objects had theirs: next-frame calls, timed calls, tweens,
// the frame functions of the 2D stage, those of the GPU side.
class FrameTick {
public:
    // Joins the loop; called by whatever needs the tick.
    static void start();
    static void run();
    // An error ends this call only and is a warning; in developer mode it ends the tick.
    static bool callSafely(const std::function<void()>& function, bool fLogOnce = false);
    // Forgets everything that waits for a tick, for tests.
    static void reset();
};

}  // namespace zantalia
