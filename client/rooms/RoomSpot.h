#pragma once
#include <optional>
#include <string>

#include "client/rooms/Position.h"
#include "runtime/Xml.h"

namespace zantalia {

// A place that a room's description names for its add-on: a point, or a piece of the floor that begins there.
struct RoomSpot : Position {
    RoomSpot() = default;
    RoomSpot(const Position& at, double width = 0, double height = 0) : Position(at), width(width), height(height) {}

    // None when the room has no spot of that name.
    static std::optional<RoomSpot> find(const runtime::Xml& room, const std::string& name);
    bool contains(const Position& p) const { return p.a >= a && p.a <= a + width && p.b >= b && p.b <= b + height; }

    Position somewhere() const;  // by chance

    double width = 0, height = 0;  // across and in depth
};

}  // namespace zantalia
