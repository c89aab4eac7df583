#include "client/shell/ShellPlayers.h"

#include <algorithm>

#include "client/core/PlayerReset.h"
#include "client/core/helpers/Utf.h"
#include "client/diag/Output.h"
#include "client/model/CacheFriends.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

struct Roster {
    int useridMe = 0;
    int useridIAmHelping = 0, useridHelpingMe = 0;
    std::map<int, Ref<Player>> players;
    ShellPlayers::Users playersInRoom, npcsInRoom, mobile, group;
    PlayerState myState;
};

Roster& roster() {
    static Roster roster;
    return roster;
}

bool holds(const ShellPlayers::Users& users, int userID) { return std::ranges::count(users, userID); }

const PlayerReset::Entry kForgetRoster(&ShellPlayers::clear);

}  // namespace

void ShellPlayers::clear() {
    int me = roster().useridMe;
    roster() = Roster();
    roster().useridMe = me;
}

void ShellPlayers::setMyUserID(int userID) { roster().useridMe = userID; }
int ShellPlayers::useridMe() { return roster().useridMe; }
PlayerState& ShellPlayers::getMyState() { return roster().myState; }

// --- records ---

Ref<Player> ShellPlayers::getPlayer(int userID) {
    if (Player* player = Pcache::getPlayer(userID)) return player;
    auto found = roster().players.find(userID);
    return found == roster().players.end() ? nullptr : found->second;
}

Ref<Player> ShellPlayers::getPlayerOrFriend(int userID) {
    if (Ref<Player> player = getPlayer(userID)) return player;
    Friend* entry = getFriend(userID);
    return entry ? entry->toPlayer() : nullptr;
}

Ref<Player> ShellPlayers::getMe() {
    Ref<Player> player = getPlayer(useridMe());
    return player ? player : runtime::make<Player>(useridMe());
}

void ShellPlayers::ensurePlayer(int userID, const Pcache::Function& callback) {
    Ref<Player> player = getPlayer(userID);
    if (!player) return Pcache::ensurePlayer({userID}, callback);
    ParamsGetPlayerInfo params({player});
    callback(&params);
}

void ShellPlayers::addPlayer(const Ref<Player>& player) {
    if (player->getName().empty()) return Output::error("player with invalid name");
    if (player->getUserID() <= 0) return Output::error("player with invalid user id");
    roster().players[player->getUserID()] = player;
}

std::string ShellPlayers::getPlayerName(int userID) {
    Ref<Player> player = getPlayerOrFriend(userID);
    return player ? player->getName() : std::string();
}

std::string ShellPlayers::getPlayerImageURL(int userID) {
    Ref<Player> player = getPlayerOrFriend(userID);
    return player ? player->getImageUrl() : std::string();
}

int ShellPlayers::getUserIDFromName(std::string_view name) {
    if (name.size() < kShortestPlayerName || utf16Length(name) > kLongestPlayerName) return 0;
    auto isNamed = [wanted = lowerCase(name)](const auto& entry) {
        return lowerCase(entry.second->getName()) == wanted;
    };
    auto player = std::ranges::find_if(roster().players, isNamed);
    if (player != roster().players.end()) return player->first;
    for (const Ref<Friend>& entry : CacheFriends::getFriendList(useridMe())) {
        if (lowerCase(entry->getName()) == lowerCase(name)) return entry->getUserID();
    }
    Player* cached = Pcache::getPlayerByName(name);
    return cached ? cached->getUserID() : 0;
}

// --- blocks, which the friends cache keeps ---

bool ShellPlayers::isBlocked(int userID) { return CacheFriends::fMeBlocking(userID); }
bool ShellPlayers::isPlayerBlockingMe(int userID) { return CacheFriends::fBlockingMe(userID); }
void ShellPlayers::blockPlayer(int userID, bool fBlock) { CacheFriends::setBlock(userID, fBlock); }
void ShellPlayers::setPlayerBlockingMe(int userID, bool fBlock) { CacheFriends::setBlockingMe(userID, fBlock); }

// --- friends ---

Friend* ShellPlayers::getFriend(int userID) { return CacheFriends::getFriend(userID); }

bool ShellPlayers::allows(int access, int userID) { return Player::allows(access, isFriend(userID)); }

// --- the room ---

bool ShellPlayers::isPlayerInRoom(int userID) {
    return holds(roster().playersInRoom, userID) || holds(roster().npcsInRoom, userID);
}
bool ShellPlayers::isMobilePlayer(int userID) { return holds(roster().mobile, userID); }
const ShellPlayers::Users& ShellPlayers::getPlayersInRoom() { return roster().playersInRoom; }

void ShellPlayers::setPlayersInRoom(Users players, Users npcs, Users mobile) {
    roster().playersInRoom = std::move(players);
    roster().npcsInRoom = std::move(npcs);
    roster().mobile = std::move(mobile);
}

// --- the group ---

const ShellPlayers::Users& ShellPlayers::getGroup() { return roster().group; }

void ShellPlayers::setGroup(const Users& users) {
    roster().group = users;
    std::erase(roster().group, useridMe());
    if (roster().group.empty()) getMyState().boost->resetGroupBoost();
}

void ShellPlayers::addToGroup(int userID) { roster().group.push_back(userID); }
bool ShellPlayers::isPlayerInGroup(int userID) { return holds(roster().group, userID); }

bool ShellPlayers::isGroupedWithMember() {
    return std::ranges::any_of(roster().group, [](int userID) {
        Ref<Player> player = getPlayer(userID);
        return player && player->isMember;
    });
}

// --- live help ---

int ShellPlayers::useridIAmHelping() { return roster().useridIAmHelping; }
void ShellPlayers::setUseridIAmHelping(int userID) { roster().useridIAmHelping = userID; }
int ShellPlayers::useridHelpingMe() { return roster().useridHelpingMe; }
void ShellPlayers::setUseridHelpingMe(int userID) { roster().useridHelpingMe = userID; }
Ref<Player> ShellPlayers::getPlayerHelpingMe() {
    return useridHelpingMe() > 0 ? getPlayer(useridHelpingMe()) : nullptr;
}
Ref<Player> ShellPlayers::getPlayerIAmHelping() {
    return useridIAmHelping() > 0 ? getPlayer(useridIAmHelping()) : nullptr;
}

}  // namespace zantalia
