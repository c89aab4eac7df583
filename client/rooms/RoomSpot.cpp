/*
 * Finds a named spot in a room's description and picks points in it by chance; a spot without
 * width and height always gives its own corner.
 */
#include "client/rooms/RoomSpot.h"

#include "client/rooms/RoomPlaces.h"
#include "runtime/Chance.h"

namespace zantalia {

std::optional<RoomSpot> RoomSpot::find(const runtime::Xml& room, const std::string& name) {
    const runtime::Xml spot = room.child("Spots").childWith("Spot", "name", name);
    if (!spot) return {};
    return RoomSpot(readPosition(spot), spot.number("width", 0), spot.number("height", 0));
}

Position RoomSpot::somewhere() const {
    return {a + width * runtime::Chance::part(), b + height * runtime::Chance::part(), c};
}

}  // namespace zantalia
