#pragma once
#include <array>
#include <span>

#include "client/rooms/Camera3D.h"
#include "client/rooms/Material3D.h"
#include "client/rooms/PVMatrix3D.h"

namespace runtime {
class Recorder;
}

namespace zantalia {

// A rectangle with a material, anywhere in a room, seen in perspective.
class Plane3D {
public:
    Plane3D(Ref<Material3D> material, double width, double height);

    double width() const { return width_; }
    double height() const { return height_; }
    const Ref<Material3D>& material() const { return material_; }
    void resize(double width, double height);
    void setTransform(const PVMatrix3D& transform) { transform_ = transform; }

    void project(const Camera3D& camera);
    void render(runtime::Recorder& recorder) const;
    bool contains(Point screen) const;
    runtime::Rect bounds(const runtime::Matrix& to) const;

private:
    struct Corner {
        Point at;
        double ratio = 0;  // how large things are there
    };
    Ref<Material3D> material_;
    double width_, height_;
    PVMatrix3D transform_;
    std::array<Corner, 4> corners_;  // from the upper left one, clockwise
};

// The smallest upright rectangle around points that are seen through a matrix.
runtime::Rect boundsOf(std::span<const Point> points, const runtime::Matrix& to);

}  // namespace zantalia
