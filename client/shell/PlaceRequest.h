#pragma once
#include <optional>
#include <string>

#include "client/protocol/RoomDetails.h"

namespace zantalia {

// Where somebody wants to go, as all who ask for a place say it: Shell::gotoPlace({.room = "pier", .from = "cafe"}).
// When the shell's rules let the player in, the world gets the same request.
struct PlaceRequest {
    std::string room = {};  // its address below the room folder
    std::string game = {};  // empty: an ordinary room
    int owner = 0;          // whose home it is
    int groupUser = 0;      // whose group to join
    RoomDetails details = {};
    std::string from = {};  // the room to come out of; empty: the one the player is in
    bool fChangeServer = false;
    int gotoUser = 0;  // the player to go to
    bool fSkipResidentCheck = false;
    bool fGoingToHelp = false;
    std::optional<Long> party = {};
    bool fComesBack = false;  // the connection was lost, the room is still there
};

}  // namespace zantalia
