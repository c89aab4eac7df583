#include "client/core/helpers/Camera3D.h"

#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

Ref<Camera3D> Camera3D::getCam() {
    static Ref<Camera3D> camera = runtime::make<Camera3D>();
    return camera;
}

double Camera3D::getDistanceRatio(double b) const {
    double depth = b - m_position.m_b;
    return depth > 0 ? m_focalLength / depth : 0;
}

Point Camera3D::getScreenCoords(double a, double b, double c) const {
    double r = getDistanceRatio(b);
    return {m_focalPoint.x + (a - m_position.m_a) * r - m_viewport.x,
            m_focalPoint.y - (c - m_position.m_c) * r - m_viewport.y};
}

Point Camera3D::getStageCoords(double a, double b, double c) const {
    Point point = getScreenCoords(a, b, c);
    return m_tcs ? SpriteStage2d::mapCoordToGlobal(m_tcs.get(), point) : point;
}

Position Camera3D::get3DPosition(double x, double y, double b) const {
    double r = getDistanceRatio(b);
    if (r == 0) return {m_position.m_a, b, m_position.m_c};
    return {(x + m_viewport.x) / r + m_position.m_a, b, -(y + m_viewport.y) / r + m_position.m_c};
}

Position Camera3D::get3DPositionForC(double x, double y, double c) const {
    double k = (y + m_viewport.y) / -(c - m_position.m_c);
    if (!std::isfinite(k) || k <= 0) return {0, 0, c};
    return {(x + m_viewport.x) / k + m_position.m_a, m_position.m_b + m_focalLength / k, c};
}

Position Camera3D::get3DPositionForA(double x, double y, double a) const {
    double k = (x + m_viewport.x) / (a - m_position.m_a);
    if (!std::isfinite(k) || k <= 0) return {a, NAN, NAN};
    return {a, m_position.m_b + m_focalLength / k, -(y + m_viewport.y) / k + m_position.m_c};
}

void Camera3D::changed() { dispatchEvent(runtime::Event("onCameraChange")); }

void Camera3D::setPosition(double a, double b, double c) {
    m_position = {a, b, c};
    changed();
}
void Camera3D::setFocalPoint(double x, double y) {
    if (std::exchange(m_focalPoint, {x, y}) != Point{x, y}) changed();
}
void Camera3D::setFocalLength(double length) {
    if (std::exchange(m_focalLength, length) != length) changed();
}
void Camera3D::setViewport(double x, double y) {
    if (std::exchange(m_viewport, {x, y}) != Point{x, y}) changed();
}

}  // namespace zantalia
