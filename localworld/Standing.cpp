#include "localworld/Standing.h"

#include <algorithm>

#include "localworld/Person.h"

namespace localworld {

Standing::Standing(const Room& room, const Person& who, std::vector<Spot> furniture)
    : room_(room), who_(who), furniture_(std::move(furniture)) {}

// Before a sign or somebody who sits, or half in a chair.
bool Standing::isInTheWay(const Spot& spot) const {
    constexpr double kBeside = 180, kBefore = 700, kBehind = 550;
    const auto isAt = [&](const Spot& piece) {
        const double behind = spot.y - piece.y;
        return std::abs(spot.x - piece.x) < kBeside && behind > -kBefore && behind < kBehind;
    };
    const auto isAtSeat = [&](const RoomPlan::Slot& slot) { return slot.type == "seat" && isAt(slot.at); };
    const auto hides = [&](const RoomPlan::Area& area) { return area.holds(spot); };
    const RoomPlan& plan = room_.plan();
    return std::ranges::any_of(plan.hides, hides) || std::ranges::any_of(plan.slots, isAtSeat) ||
           std::ranges::any_of(furniture_, isAt) || plan.fBehindFurniture(spot);
}

double Standing::spaceAt(const Spot& spot) const {
    double space = isInTheWay(spot) ? 0 : room_.spaceAt(spot, &who_);
    if (room_.owner()) return space;  // a home has few places that are better
    for (const RoomPlan::Entry& entry : room_.plan().entries) {
        space = std::min(space, entry.area.spaceTo(spot));
    }
    return space;
}

Spot Standing::roomiest(int turns) const {
    constexpr int kTries = 60;
    const auto somewhere = [&] {
        Spot to = room_.plan().somewhereFrom(who_.at());
        for (int i = 0; i < turns; ++i) to = room_.plan().somewhereFrom(to);
        return to;
    };
    Spot best = somewhere();
    for (int tries = 0; tries < kTries && !isFree(best); ++tries) {
        const Spot other = somewhere();
        if (spaceAt(other) > spaceAt(best)) best = other;
    }
    return best;
}

Spot Standing::roomiestBeside(const Person& player) const {
    constexpr double kFarthest = 1600, kStep = 100;
    const Spot at = player.destination();
    Spot best = who_.at();
    double most = -1;
    for (double x = RoomPlan::Area::kAcross; x <= kFarthest && most < 1; x += kStep) {
        for (const double y : {0, 200, -200, 400, -400}) {
            for (const Spot& spot : {Spot{at.x + x, at.y + y}, Spot{at.x - x, at.y + y}}) {
                if (!room_.plan().fInPicture(at, spot) || !room_.plan().fClear(at, spot)) continue;
                const double space = isInTheWay(spot) ? 0 : room_.spaceAt(spot, &who_);
                if (space > most) best = spot, most = space;
            }
        }
    }
    return best;
}

}  // namespace localworld
