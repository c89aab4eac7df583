#pragma once
#include <vector>

#include "runtime/Geometry.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

// What words beside an object must leave in sight: the object itself, and what stands around it and is about as small.
// In the space of stage2d.
class TipGround {
public:
    explicit TipGround(const runtime::DisplayObject& target);

    const runtime::Rect& target() const { return target_; }
    double covered(const runtime::Rect& box) const;  // area that lies under the box

private:
    runtime::Rect target_;
    std::vector<runtime::Rect> seen_;
};

}  // namespace zantalia
