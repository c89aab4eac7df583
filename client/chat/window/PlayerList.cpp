/*
 * Holds player ids without zeros or duplicates and raises an event for each change, after the
 * change is made. Nothing is raised for an id that is already there or already gone.
 */
#include "client/chat/window/PlayerList.h"

#include <algorithm>

#include "client/chat/window/ChatWindowEvents.h"

namespace zantalia {

bool PlayerList::verifyPlayer(int userid) const { return std::ranges::find(users_, userid) != users_.end(); }

// 0 is nobody.
void PlayerList::addPlayer(int userid) {
    if (!userid || verifyPlayer(userid)) return;
    users_.push_back(userid);
    dispatchEvent(EventPlayerUserID(EventPlayerUserID::PLAYER_ADDED, userid));
}

void PlayerList::removePlayer(int userid) {
    if (std::erase(users_, userid)) dispatchEvent(EventPlayerUserID(EventPlayerUserID::PLAYER_REMOVED, userid));
}

// From 1, 2, 3 to 2, 4, 4, 0 it adds 4 and removes 1 and 3. Both lists are complete before the
// first event, and adding goes first.
std::pair<PlayerList::Users, PlayerList::Users> PlayerList::updatePlayerList(const Users& rguseridNew) {
    Users added, removed;
    for (int userid : users_) {
        if (std::ranges::find(rguseridNew, userid) == rguseridNew.end()) removed.push_back(userid);
    }
    for (int userid : rguseridNew) {
        if (userid && !verifyPlayer(userid) && std::ranges::find(added, userid) == added.end()) added.push_back(userid);
    }
    for (int userid : added) addPlayer(userid);
    for (int userid : removed) removePlayer(userid);
    return {added, removed};
}

void PlayerList::rebuildPlayerList() {
    // A copy, because listeners may change the list while it is gone through.
    for (int userid : Users(users_)) dispatchEvent(EventPlayerUserID(EventPlayerUserID::PLAYER_ADDED, userid));
}

}  // namespace zantalia
