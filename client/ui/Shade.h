#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// A dark layer over the whole window, also once that has another shape. It takes the taps that are meant for what lies
// below.
class Shade : public runtime::Sprite {
public:
    explicit Shade(std::uint32_t color = 0, double alpha = 0.5);

private:
    void fill();

    std::uint32_t color_;
    double alpha_;
};

}  // namespace zantalia
