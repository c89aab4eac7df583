#pragma once
#include <optional>

#include "runtime/Geometry.h"
#include "runtime/Ref.h"

namespace zantalia {

// The place of the GPU side's view in the window.
class HelperGpuInit : public runtime::Shared {
public:
    // None before the GPU side has begun.
    static HelperGpuInit* instance();
    static void init();
    static void reset();

    // Lifts the view as far as the soft keyboard would cover the field that people type into, given on the native stage
    // as it stands now; without a field it goes back.
    void updateViewportForSoftKeyboard(std::optional<runtime::Rect> rcField);
    double lift() const { return lift_; }  // in window pixels

private:
    double lift_ = 0;
    runtime::Rect lifted_;  // the view as it was lifted
};

}  // namespace zantalia
