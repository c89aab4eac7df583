#include "client/rooms/RoomCharacterSettings.h"

#include <algorithm>

namespace zantalia {

void RoomCharacterSettings::readFromXML(const runtime::Xml& room) {
    const runtime::Xml c = room.child("Characters");
    const RoomCharacterSettings usual;
    fVisible = c.flag("visible", usual.fVisible);
    fWalk = c.flag("walk", usual.fWalk);
    walkSpeed = unsigned(std::max(0, c.integer("speed", int(usual.walkSpeed))));
    frameRate = c.number("frameRate", usual.frameRate);
    brightness = c.number("brightness", usual.brightness);
    fHeadOnly = c.flag("headOnly", usual.fHeadOnly);
    fClothingAnimation = c.flag("clothingAnimation", usual.fClothingAnimation);
    fVehicles = c.flag("vehicles", usual.fVehicles);
    fAfk = c.flag("afk", usual.fAfk);
    fNames = c.flag("names", usual.fNames);
    fBetAccuracy = c.flag("betAccuracy", usual.fBetAccuracy);
}

}  // namespace zantalia
