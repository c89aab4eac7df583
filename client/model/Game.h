#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "client/protocol/RoomDetails.h"

namespace zantalia {

// A game of the catalogue: some are played in a wrapper room, some are places of their own.
class Game {
public:
    virtual ~Game() = default;
    virtual std::string getName() const = 0;
    virtual std::string getDisplayName() const = 0;
    virtual bool isPlace() const = 0;
    virtual bool fVipOnly() const = 0;
    // Of a game that is a place: where it is, and what tells it apart there.
    virtual std::string getPlaceAndDetails(RoomDetails& details) const = 0;

    // The world has no games yet: none is ever found.
    static const Game* getGameByName(std::string_view) { return nullptr; }
    static void forEachGame(const std::function<void(const Game&)>&) {}
};

}  // namespace zantalia
