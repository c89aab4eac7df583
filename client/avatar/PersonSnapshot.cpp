#include "client/avatar/PersonSnapshot.h"

namespace zantalia {

PersonSnapshot::PersonSnapshot(const Person& person) : Person(person.getBodyType(), person.getUserID()) {
    copyFrom(person);
    auto camera = runtime::make<Camera3D>();
    if (const Camera3D* other = person.getCamera().get()) {
        camera->setPosition(other->getPosition().a, other->getPosition().b, other->getPosition().c);
        camera->setFocalPoint(other->getFocalPoint().x, other->getFocalPoint().y);
        camera->setFocalLength(other->getFocalLength());
    }
    setCamera(camera);
    setCameraAngle(person.getCameraAngle());
}

void PersonSnapshot::showAt(runtime::Point room, double down, double scale) {
    const Camera3D& camera = *getCamera();
    const runtime::Point focal = camera.getFocalPoint();
    const int depth = int(camera.getPosition().b + camera.getFocalLength());  // where one unit is one pixel
    setPosition(camera.get3DPosition(room.x - focal.x, room.y - focal.y + down, depth));
    if (scale != 1) setScale(scale);
}

}  // namespace zantalia
