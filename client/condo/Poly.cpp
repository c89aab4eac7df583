#include "client/condo/Poly.h"

#include <limits>

#include "client/rooms/Plane3D.h"
#include "client/rooms/RoomGrid.h"

namespace zantalia {

Poly Poly::fromRect(const runtime::Rect& rect) {
    return Poly({{rect.x, rect.y}, {rect.right(), rect.y}, {rect.right(), rect.bottom()}, {rect.x, rect.bottom()}});
}

void Poly::rotate(double angle) {
    const runtime::Matrix turn = runtime::Matrix::rotation(-angle);
    for (Point& vertex : vertices_) vertex = turn * vertex;
}

void Poly::offset(double da, double db) {
    for (Point& vertex : vertices_) vertex = vertex + Point{da, db};
}

bool Poly::contains(double a, double b) const { return RoomGrid::isPointInPoly(a, b, vertices_); }

runtime::Rect Poly::getBoundingRect() const { return boundsOf(vertices_, {}); }

// Two convex ones lie apart when the line along some side of one has the other on its far side.
static bool isApart(const std::vector<Point>& one, const std::vector<Point>& other) {
    for (std::size_t i = 0; i < one.size(); ++i) {
        const Point side = one[(i + 1) % one.size()] - one[i], across{-side.y, side.x};
        const auto range = [&](const std::vector<Point>& vertices) {
            double low = std::numeric_limits<double>::infinity(), high = -low;
            for (Point v : vertices) {
                const double at = v.x * across.x + v.y * across.y;
                low = std::min(low, at);
                high = std::max(high, at);
            }
            return std::pair(low, high);
        };
        const auto [low, high] = range(one);
        const auto [otherLow, otherHigh] = range(other);
        if (high <= otherLow || otherHigh <= low) return true;
    }
    return false;
}

bool Poly::intersects(const Poly& first, const Poly& second) {
    if (first.vertices_.empty() || second.vertices_.empty()) return false;
    return !isApart(first.vertices_, second.vertices_) && !isApart(second.vertices_, first.vertices_);
}

}  // namespace zantalia
