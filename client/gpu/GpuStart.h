#pragma once
#include "client/core/time/Delayer.h"

namespace zantalia {

// Brings up the GPU side of the program.
class GpuStart {
public:
    // Calls on a later frame, when the textures that everybody uses are known, or cannot be had. The second hears when
    // a screen comes that the classic ones have to make way for, and when the last has gone.
    static void begin(const Callback<void()>& onReady, const Callback<void(bool fShowing)>& onShowing = nullptr);
};

}  // namespace zantalia
