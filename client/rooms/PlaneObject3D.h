#pragma once
#include "client/world/RoomObject3D.h"

namespace zantalia {

// A wall or floor: a picture on a rectangle that stands anywhere in the room, seen in perspective.
class PlaneObject3D : public RoomObject3D {
public:
    PlaneObject3D(const Position& middle, double width, double height, const Position& angle);
    // x, y, z of the middle, width, height, tilt (90: a floor) and turn (about the upright axis) in degrees, and a
    // picture in the room's folder.
    static Ref<PlaneObject3D> readFromXML(const runtime::Xml& xml, const std::string& roomURL);

    double getPlaneWidth() const { return width_; }
    double getPlaneHeight() const { return height_; }
    void setPlaneWidth(double width);
    const Position& getPlaneAngle() const { return angle_; }  // radians: a tilt, b turn
    void setPicture(runtime::PixelsPtr picture);
    // From the upper left corner of the plane.
    Position at(double x, double y) const;

    void project(const Camera3D& camera) override;

protected:
    void onLoadAsset(ImageLoadHelper& loader, int index, const Ref<DisplayObject>& content) override;
    void onLoadComplete() override;
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    double width_, height_;
    Position angle_;
    runtime::PixelsPtr picture_;
    struct Corner {
        Point at;
        double ratio = 0;  // how large things are there
    };
    std::vector<Corner> corners_;  // from the upper left one, clockwise
};

}  // namespace zantalia
