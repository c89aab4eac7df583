#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// The ground of a bar at the stage's upper or lower edge. It runs on to the window's edges.
class BarGround : public runtime::Sprite {
public:
    enum class At { Top, Bottom };
    BarGround(const char* art, At at, double height);
    void setBarScale(double scale);

private:
    void fill();

    At at_;
    double height_, scale_ = 1;
    runtime::Ref<DisplayObject> art_;
};

}  // namespace zantalia
