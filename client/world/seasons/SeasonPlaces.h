#pragma once
#include <vector>

#include "client/core/time/Time.h"
#include "client/rooms/Position.h"

namespace zantalia {

class Room;

constexpr int kBetweenTreats = 5 * kMinutes;  // until a player finds the next one

// Where the treats of a season wait. Rooms by their paths.
struct BasketLocation {
    const char* room;
    Position position;
    int npc;  // who stands beside it
};
extern const std::vector<BasketLocation>& kBasketLocations;

struct EggLocation {
    const char* room;
    Position position;

    // One for each street.
    static std::vector<const EggLocation*> chooseRandomLocations();
};
extern const std::vector<EggLocation>& kEggLocations;

// The places above are those of wide streets: the nearest one where somebody could stand.
Position nearestFloor(const Room& room, const Position& position);

}  // namespace zantalia
