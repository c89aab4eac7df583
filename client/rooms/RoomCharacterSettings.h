#pragma once
#include "client/model/RoomMessages.h"
#include "runtime/Xml.h"

namespace zantalia {

// How people look and move in a room. What its description leaves out is allowed.
struct RoomCharacterSettings {
    bool fVisible = true;
    bool fWalk = true;
    unsigned walkSpeed = kWalkingSpeed;
    double frameRate = 24;
    double brightness = 1;
    bool fHeadOnly = false;
    bool fClothingAnimation = true;
    bool fVehicles = true;
    bool fAfk = true;           // shows who is away
    bool fNames = true;         // below them
    bool fBetAccuracy = false;  // on name labels

    void readFromXML(const runtime::Xml& room);
};

}  // namespace zantalia
