#pragma once
#include "client/rooms/Position.h"
#include "client/world/RoomObject.h"
#include "runtime/Xml.h"

namespace zantalia {

class Camera3D;

// Stands somewhere in the depth of a room, where the world camera sees it.
class RoomObject3D : public RoomObject {
public:
    explicit RoomObject3D(const Position& position = {}, double scale = 1, int kind = kTypeNormal)
        : RoomObject(scale, kind), position_(position) {}

    // x, y, z, file, scale, cursor and name; its file is below the path.
    static Ref<RoomObject3D> readFromXML(const runtime::Xml& xml, const std::string& path = {});
    Ref<RoomObject> clone() const override;
    void add(const Ref<DisplayObject>& object) override;

    void update() override;
    // Off: it is as large in the distance as it is near.
    void enableScaling(bool fEnabled) { fScaling_ = fEnabled; }
    virtual void project(const Camera3D& camera);
    virtual void render() {}
    virtual void setPosition(const Position& position);
    virtual const Position& getPosition() const { return position_; }
    using DisplayObject::setPosition;
    double getDepth() const override { return position_.b; }

private:
    Position position_;
    bool fScaling_ = true;
};

}  // namespace zantalia
