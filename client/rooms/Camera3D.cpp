/*
 * Projects points of a room onto the screen and back. b is the depth, a runs across and c upward,
 * which is why c changes its sign on the way to the screen. Everything rests on one ratio, focal
 * length by depth: the way there multiplies by it, and the ways back find it from the one
 * coordinate given and divide by it.
 */
#include "client/rooms/Camera3D.h"

#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

Ref<Camera3D> Camera3D::getCam() {
    static Ref<Camera3D> camera = runtime::make<Camera3D>();
    return camera;
}

double Camera3D::getDistanceRatio(double b) const {
    double depth = b - position_.b;
    // With a focal length of 1000, things 500 away are twice as large and things 2000 away half as
    // large.
    return depth > 0 ? focalLength_ / depth : 0;
}

Point Camera3D::getScreenCoords(double a, double b, double c) const {
    double r = getDistanceRatio(b);
    return {focalPoint_.x + (a - position_.a) * r - viewport_.x, focalPoint_.y - (c - position_.c) * r - viewport_.y};
}

Point Camera3D::getStageCoords(double a, double b, double c) const {
    Point point = getScreenCoords(a, b, c);
    return tcs_ ? SpriteStage2d::mapCoordToGlobal(tcs_.get(), point) : point;
}

Position Camera3D::get3DPosition(double x, double y, double b) const {
    double r = getDistanceRatio(b);
    if (r == 0) return {position_.a, b, position_.c};
    return {(x + viewport_.x) / r + position_.a, b, -(y + viewport_.y) / r + position_.c};
}

Position Camera3D::get3DPositionForC(double x, double y, double c) const {
    // The ratio that would put height c on this line of the screen. With the camera at height 100,
    // no viewport shift and y 50, the floor at 0 gives 0.5 and so a depth of 2000. At the camera's
    // own height the division yields no finite number, which the next line catches.
    double k = (y + viewport_.y) / -(c - position_.c);
    if (!std::isfinite(k) || k <= 0) return {0, 0, c};
    return {(x + viewport_.x) / k + position_.a, position_.b + focalLength_ / k, c};
}

Position Camera3D::get3DPositionForA(double x, double y, double a) const {
    double k = (x + viewport_.x) / (a - position_.a);
    if (!std::isfinite(k) || k <= 0) return {a, NAN, NAN};
    return {a, position_.b + focalLength_ / k, -(y + viewport_.y) / k + position_.c};
}

void Camera3D::changed() { dispatchEvent(runtime::Event("onCameraChange")); }

void Camera3D::setPosition(double a, double b, double c) {
    position_ = {a, b, c};
    changed();
}
void Camera3D::setFocalPoint(double x, double y) {
    // exchange hands back the old value, so listeners hear only of real changes; setPosition tells
    // them every time.
    if (std::exchange(focalPoint_, {x, y}) != Point{x, y}) changed();
}
void Camera3D::setFocalLength(double length) {
    if (std::exchange(focalLength_, length) != length) changed();
}
void Camera3D::setViewport(double x, double y) {
    if (std::exchange(viewport_, {x, y}) != Point{x, y}) changed();
}

}  // namespace zantalia
