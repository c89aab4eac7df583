#pragma once
#include "client/core/helpers/Delayer.h"

namespace zantalia {

// Brings up the GPU side of the program.
class GpuStart {
public:
    // Calls on a later frame, when the textures that everybody uses are known, or cannot be had.
    static void begin(const Callback<void()>& functionReady);
};

}  // namespace zantalia
