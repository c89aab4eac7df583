#pragma once
#include <memory>

#include "client/rooms/RoomWorld.h"

namespace zantalia {

class WorldClient;

// The world client as its rooms see it.
std::unique_ptr<RoomWorld> makeWorldForRoom(WorldClient& world);

}  // namespace zantalia
