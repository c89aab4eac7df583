#pragma once
#include "client/rooms/PVMatrix3D.h"
#include "client/world/RoomObject3D.h"
#include "runtime/DrawList.h"

namespace zantalia {

class ArtFile;

// A wall or floor: a rectangle that stands anywhere in the room, seen in perspective. It shows its own picture, and
// what its owner covers it with.
class PlaneObject3D : public RoomObject3D {
public:
    // Where a texture covers a plane.
    enum Placement { kEverywhere = 0, kUpperRow = 1, kLowerRow = 2 };

    PlaneObject3D(const Position& middle, double width, double height, const Position& angle);
    ~PlaneObject3D() override;
    // x, y, z of the middle, width, height, tilt (90: a floor) and turn (about the upright axis) in degrees, and a
    // picture in the room's folder.
    static Ref<PlaneObject3D> readFromXML(const runtime::Xml& xml, const std::string& roomURL);

    double getPlaneWidth() const { return width_; }
    double getPlaneHeight() const { return height_; }
    void setPlaneWidth(double width);
    void setPlaneAngle(const Position& angle);
    const Position& getPlaneAngle() const { return angle_; }  // radians: a tilt, b turn
    PVMatrix3D getTransform() const;
    void setPicture(runtime::PixelsPtr picture);
    // From the upper left corner of the plane.
    Position at(double x, double y) const;

    // Repeated from the middle of the upper edge. A pixel of the picture is `scale` units of the room. Higher layers
    // lie above.
    void addTexture(const std::string& url, double scaleX, double scaleY, double offsetX, double offsetY, int layer,
                    int placement);
    void removeTexture(const std::string& url);
    void scaleTexture(const std::string& url, double scaleX, double scaleY);
    bool hasTexture(const std::string& url) const;

    // What hangs on the plane, in its own space on the screen.
    void addOverlay(const Ref<DisplayObject>& object, double x, double y);
    // Cuts holes: what stands behind the plane shows through.
    void addMask(const Ref<DisplayObject>& mask);
    void removeMask(const Ref<DisplayObject>& mask);

    void project(const Camera3D& camera) override;

protected:
    void onLoadAsset(ImageLoadHelper& loader, int index, const Ref<DisplayObject>& content) override;
    void onLoadComplete() override;
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    struct Texture;
    Texture* texture(const std::string& url) const;
    void onTexture();
    void layTiles(const Camera3D& camera, Texture& texture) const;
    void addQuad(const Camera3D& camera, std::vector<runtime::Vertex>& vertices, const runtime::Rect& area,
                 const runtime::Rect& picture) const;
    bool isCovered() const;

    double width_, height_;
    Position angle_;
    runtime::PixelsPtr picture_;
    std::vector<runtime::Vertex> vertices_;  // of the picture
    std::vector<Point> outline_;             // from the upper left corner, clockwise
    std::vector<Ref<Texture>> textures_;     // from below
    Ref<runtime::Sprite> masks_, overlays_;
};

}  // namespace zantalia
