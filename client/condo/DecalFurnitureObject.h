#pragma once
#include "client/condo/FurnitureObject.h"
#include "client/rooms/Plane3D.h"

namespace zantalia {

class PlaneObject3D;

// A poster, a rug, a banner: it lies flat on a wall or on the floor of the room, and turns there.
class DecalFurnitureObject : public FurnitureObject {
public:
    enum PlaneIndex { kBackWall, kDoorWall, kFloor, kDoorFloor, kLeftWall, kRightWall, kBackWall2 };

    using FurnitureObject::FurnitureObject;
    void readFromXML(const runtime::Xml& description, const Ref<WorldClientInterface>& world) override;
    std::string toString() const override;

    void setPlane(PlaneObject3D* plane, int index);
    int getPlaneIndex() const { return planeIndex_; }
    bool isWithinPlane();

    void setPosition(const Position& position) override;
    using FurnitureObject::setPosition;
    void project(const Camera3D& camera) override;
    double getDepth() const override;
    int getHeight() override;
    bool isOnTopOf(const FurnitureObject&, bool = false) const override { return false; }
    bool intersects(const FurnitureObject&) const override { return false; }
    runtime::Rect getFootprintBounds() const override { return {}; }
    void showBoundingBox(bool) override {}

    void rotateLeft() override;
    void rotateRight() override;
    void rotateTo(int view) override;
    int getNumViews() const override { return kNumViews; }
    void deleteExtraViews(double = 0) override {}
    void setScale(double scale) override;
    void playAnimation(bool fReverse = false, bool fLoop = false, int startFrame = 0) override;
    void stopAnimation(int frame = 0) override;

    void setState(int state) override;
    int getState() const override;

protected:
    void start(int view) override;
    void onPicture(const std::string& url, const Ref<DisplayObject>& content) override;
    void onPictures() override;
    void updateBoundingBox() override {}
    void draw(runtime::Recorder& recorder) const override;
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    bool isDoor() const { return getPlacement() == kDoor; }
    void applyTransform();
    Position alignedToFloor(Position position) const;
    void onFrame();

    std::optional<Plane3D> plane_;  // none until the picture has come
    runtime::Weak<PlaneObject3D> parentPlane_;
    Point unscaled_;
    int rotation_ = 0;  // degrees
    int state_ = 0;
    int planeIndex_ = kBackWall;
};

}  // namespace zantalia
