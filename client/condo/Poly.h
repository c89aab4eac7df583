#pragma once
#include <vector>

#include "runtime/Geometry.h"

namespace zantalia {

using runtime::Point;

// A piece of the floor: x across, y in depth.
class Poly {
public:
    Poly() = default;
    explicit Poly(std::vector<Point> vertices) : vertices_(std::move(vertices)) {}
    static Poly fromRect(const runtime::Rect& rect);

    void rotate(double angle);  // radians, about (0, 0), clockwise as seen from above
    void offset(double da, double db);
    bool contains(double a, double b) const;
    runtime::Rect getBoundingRect() const;
    const std::vector<Point>& getVertices() const { return vertices_; }
    // Of convex ones.
    static bool intersects(const Poly& first, const Poly& second);

private:
    std::vector<Point> vertices_;
};

}  // namespace zantalia
