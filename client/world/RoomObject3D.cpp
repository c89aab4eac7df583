#include "client/world/RoomObject3D.h"

#include "client/world/WorldCamera.h"

namespace zantalia {

Ref<RoomObject3D> RoomObject3D::readFromXML(const runtime::Xml& xml, const std::string& path) {
    const Position position(xml.number("x", 0), xml.number("y", 0), xml.number("z", 0));
    const double scale = xml.number("scale", 0);
    auto object = runtime::make<RoomObject3D>(position, scale > 0 ? scale : 1);
    object->setName(xml["name"]);
    object->setCursor(xml["cursor"]);
    if (!object->getCursor().empty()) object->setMouseEnabled(true);
    object->loadAssets({path + "/" + xml["file"]});
    object->setLayer(SORTED_LAYER);
    return object;
}

Ref<RoomObject> RoomObject3D::clone() const {
    auto copy = runtime::make<RoomObject3D>(position_, 1, kind_);
    copy->fScaling_ = fScaling_;
    copyTo(*copy);
    return copy;
}

void RoomObject3D::add(const Ref<DisplayObject>& object) {
    RoomObject::add(object);
    update();
    enableCamera();
}

void RoomObject3D::update() {
    project(*WorldCamera::getCam());
    render();
}

void RoomObject3D::project(const Camera3D& camera) {
    const Point point = camera.getScreenCoords(position_);
    DisplayObject::setScale(fScaling_ ? camera.getDistanceRatio(position_.b) : 1);
    DisplayObject::setPosition(point.x, point.y);
}

void RoomObject3D::setPosition(const Position& position) {
    position_ = position;
    update();
}

}  // namespace zantalia
