#pragma once
#include "client/rooms/Position.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Point;
using runtime::Ref;

// The perspective of rooms and avatars. Raises "onCameraChange".
class Camera3D : public runtime::EventDispatcher {
public:
    // Screen points lie in the space of the display object.
    explicit Camera3D(const Ref<runtime::DisplayObject>& tcs = nullptr) : tcs_(tcs) {}
    // Every new avatar's until it gets another. The world has its own.
    static Ref<Camera3D> getCam();

    // How large things are at that depth; 0 behind the camera.
    double getDistanceRatio(double b) const;
    double getScaleFactor(double, double b, double) const { return getDistanceRatio(b); }
    Point getScreenCoords(double a, double b, double c) const;
    Point getScreenCoords(const Position& p) const { return getScreenCoords(p.a, p.b, p.c); }
    Point getStageCoords(double a, double b, double c) const;

    // Back from the screen, x and y measured from the focal point, one coordinate given.
    Position get3DPosition(double x, double y, double b) const;
    // 0 for both others when the line of sight misses that height.
    Position get3DPositionForC(double x, double y, double c) const;
    // Not-a-number for both others when it misses.
    Position get3DPositionForA(double x, double y, double a) const;

    Point getFocalPoint() const { return focalPoint_; }
    double getFocalLength() const { return focalLength_; }
    const Position& getPosition() const { return position_; }
    Point getViewport() const { return viewport_; }
    void setPosition(double a, double b, double c);
    void setFocalPoint(double x, double y);
    void setFocalLength(double length);
    void setViewport(double x, double y);

protected:
    double focalLength_ = 1000;
    Point focalPoint_;
    Position position_;
    runtime::Weak<runtime::DisplayObject> tcs_;

private:
    void changed();
    Point viewport_;
};

}  // namespace zantalia
