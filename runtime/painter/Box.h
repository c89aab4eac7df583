#pragma once
#include "runtime/Geometry.h"

namespace runtime {

// Whole pixels, from the first to before the last.
struct Box {
    int x0 = 0;
    int y0 = 0;
    int x1 = 0;
    int y1 = 0;

    static constexpr int kFar = 32000;
    static Box everywhere() { return {-kFar, -kFar, kFar, kFar}; }
    // All pixels that the rectangle touches.
    static Box around(const Rect& r) {
        return {whole(std::floor(r.x + 1e-6)), whole(std::floor(r.y + 1e-6)), whole(std::ceil(r.right() - 1e-6)),
                whole(std::ceil(r.bottom() - 1e-6))};
    }
    static int whole(double v) { return v > -kFar ? v < kFar ? int(v) : kFar : -kFar; }  // NAN too

    int width() const { return x1 - x0; }
    int height() const { return y1 - y0; }
    bool isEmpty() const { return x0 >= x1 || y0 >= y1; }
    Box moved(int x, int y) const { return {x0 + x, y0 + y, x1 + x, y1 + y}; }
    Box grown(int x, int y) const { return {x0 - x, y0 - y, x1 + x, y1 + y}; }
    Box cut(const Box& b) const {
        return {std::max(x0, b.x0), std::max(y0, b.y0), std::min(x1, b.x1), std::min(y1, b.y1)};
    }
    Box united(const Box& b) const {
        if (isEmpty()) return b;
        if (b.isEmpty()) return *this;
        return {std::min(x0, b.x0), std::min(y0, b.y0), std::max(x1, b.x1), std::max(y1, b.y1)};
    }
    bool operator==(const Box&) const = default;
};

}  // namespace runtime
