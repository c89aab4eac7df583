/*
 * Reads where a room's floor and back wall are and tells where a thrown thing's step crosses them.
 * Both tests take a straight line between two positions and return nothing without a crossing.
 */
#include "client/rooms/RoomThrowSettings.h"

#include <algorithm>
#include <cmath>

namespace zantalia {

void RoomThrowSettings::readFromXML(const runtime::Xml& room) {
    targets_.clear();
    double back = 0;
    for (const runtime::Xml& layout : room.children("Layout")) {
        for (const runtime::Xml& vertex : layout.child("Perimeter").children("Vertex")) {
            back = std::max(back, vertex.number("y", 0));
        }
    }
    const runtime::Xml settings = room.child("Throw");
    floor_ = settings.integer("floor");
    // Without a setting of its own the wall stands at the deepest vertex of all layouts, rounded
    // up.
    back_ = settings.integer("back", int(std::ceil(back)));
    for (const runtime::Xml& target : settings.children("Target")) {
        targets_.push_back({target["name"], target["opener"]});
    }
}

static Position partOfWay(const Position& from, const Position& to, double part) {
    return {std::lerp(from.a, to.a, part), std::lerp(from.b, to.b, part), std::lerp(from.c, to.c, part)};
}

std::optional<Position> RoomThrowSettings::getVerticalCollision(const Position& before, const Position& now) const {
    // No wall at 0 or less. Past this test the divisor is above 0: from 380 to 420 with the wall
    // at 400 gives half the way.
    if (back_ <= 0 || before.b >= back_ || now.b < back_) return {};
    return partOfWay(before, now, (back_ - before.b) / (now.b - before.b));
}

std::optional<Position> RoomThrowSettings::getHorizontalCollision(const Position& before, const Position& now) const {
    // Only a fall through the floor counts, not a rise.
    if (before.c <= floor_ || now.c > floor_) return {};
    return partOfWay(before, now, (before.c - floor_) / (before.c - now.c));
}

}  // namespace zantalia
