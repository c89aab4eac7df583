#pragma once
#include <string_view>
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

// Functions called on every frame tick, the last added first.
class FrameFunctions {
public:
    using Function = runtime::Callback<void()>;

    void addListener(const Function& function, bool fGiveWarning = true);
    void removeListener(const Function& function, bool fGiveWarning = true);
    void clear();
    void run();

private:
    std::vector<Function> functions_;  // an empty one was removed during a walk
};

// The frame functions of the 2D stage.
class EnterFrameHelper {
public:
    static void addListener(const FrameFunctions::Function& function, bool fGiveWarning = true) {
        functions().addListener(function, fGiveWarning);
    }
    static void removeListener(const FrameFunctions::Function& function, bool fGiveWarning = true) {
        functions().removeListener(function, fGiveWarning);
    }
    // Drops all functions. Timers and tweens go on.
    static void reset() { functions().clear(); }
    static FrameFunctions& functions();
};

// The frame functions of the GPU side.
class HelperEnterFrame {
public:
    static void addListener(const FrameFunctions::Function& function, bool fGiveWarning = true) {
        functions().addListener(function, fGiveWarning);
    }
    static void removeListener(const FrameFunctions::Function& function, bool fGiveWarning = true) {
        functions().removeListener(function, fGiveWarning);
    }
    static FrameFunctions& functions();
};

}  // namespace zantalia
