/*
 * Keeps who is around the player in one shared record and answers questions about those people.
 * Lookups of a person ask the player cache first, then the records kept here, and some go on to
 * the friends cache. Blocks and friends are passed straight to CacheFriends, so only room, group,
 * live help and own state are held here. The room lists and the group arrive whole and replace
 * what was there. The user id has to be set before the group, because setGroup takes the player
 * himself out by that id.
 */
#include "client/shell/ShellPlayers.h"

#include <algorithm>

#include "client/core/PlayerReset.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/model/CacheFriends.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

// Ids are 0 for nobody. The lists hold bare ids, which need not have a record in players.
struct Roster {
    int useridMe = 0;
    int useridIAmHelping = 0, useridHelpingMe = 0;
    std::map<int, Ref<Player>> players;
    ShellPlayers::Users playersInRoom, npcsInRoom, mobile, group;
    PlayerState myState;
};

// Made at the first call, so it is there even for a caller that runs while other statics are still
// being set up.
Roster& roster() {
    static Roster roster;
    return roster;
}

bool holds(const ShellPlayers::Users& users, int userid) { return std::ranges::count(users, userid); }

const PlayerReset::Entry kForgetRoster(&ShellPlayers::clear);

}  // namespace

void ShellPlayers::clear() {
    // The fresh Roster below sets useridMe to 0, so the id is carried over it. Everything else,
    // the own state included, starts anew.
    int me = roster().useridMe;
    roster() = Roster();
    roster().useridMe = me;
}

void ShellPlayers::setMyUserID(int userid) { roster().useridMe = userid; }
int ShellPlayers::useridMe() { return roster().useridMe; }
PlayerState& ShellPlayers::getMyState() { return roster().myState; }

// --- records ---

Ref<Player> ShellPlayers::getPlayer(int userid) {
    if (Player* player = Pcache::getPlayer(userid)) return player;
    auto found = roster().players.find(userid);
    return found == roster().players.end() ? nullptr : found->second;
}

Ref<Player> ShellPlayers::getPlayerOrFriend(int userid) {
    if (Ref<Player> player = getPlayer(userid)) return player;
    Friend* entry = getFriend(userid);
    return entry ? entry->toPlayer() : nullptr;
}

Ref<Player> ShellPlayers::getMe() {
    Ref<Player> player = getPlayer(useridMe());
    return player ? player : runtime::make<Player>(useridMe());
}

// With a known player the callback runs at once, before this returns; otherwise it is left to the
// cache. Callers must be ready for both.
void ShellPlayers::ensurePlayer(int userid, const Pcache::Function& callback) {
    Ref<Player> player = getPlayer(userid);
    if (!player) return Pcache::ensurePlayer({userid}, callback);
    ParamsGetPlayerInfo params({player});
    callback(&params);
}

void ShellPlayers::addPlayer(const Ref<Player>& player) {
    if (player->getName().empty()) return Output::error("player with invalid name");
    if (player->getUserID() <= 0) return Output::error("player with invalid user id");
    // A later record for the same id replaces the earlier one.
    roster().players[player->getUserID()] = player;
}

std::string ShellPlayers::getPlayerName(int userid) {
    Ref<Player> player = getPlayerOrFriend(userid);
    return player ? player->getName() : std::string();
}

std::string ShellPlayers::getPlayerImageURL(int userid) {
    Ref<Player> player = getPlayerOrFriend(userid);
    return player ? player->getImageUrl() : std::string();
}

int ShellPlayers::getUserIDFromName(std::string_view name) {
    // The lower bound counts bytes, the upper one UTF-16 units, so a name of ten two-byte letters
    // measures 20 against the first and 10 against the second.
    if (name.size() < kShortestPlayerName || utf16Length(name) > kLongestPlayerName) return 0;
    auto isNamed = [wanted = lowerCase(name)](const auto& entry) {
        return lowerCase(entry.second->getName()) == wanted;
    };
    // Goes through the map in order of ids, so the lowest id wins if two records have the same
    // name. Friends and the cache are asked only after it.
    auto player = std::ranges::find_if(roster().players, isNamed);
    if (player != roster().players.end()) return player->first;
    for (const Ref<Friend>& entry : CacheFriends::getFriendList(useridMe())) {
        if (lowerCase(entry->getName()) == lowerCase(name)) return entry->getUserID();
    }
    Player* cached = Pcache::getPlayerByName(name);
    return cached ? cached->getUserID() : 0;
}

// --- blocks, which the friends cache keeps ---

bool ShellPlayers::isBlocked(int userid) { return CacheFriends::fMeBlocking(userid); }
bool ShellPlayers::isPlayerBlockingMe(int userid) { return CacheFriends::fBlockingMe(userid); }
void ShellPlayers::blockPlayer(int userid, bool fBlock) { CacheFriends::setBlock(userid, fBlock); }
void ShellPlayers::setPlayerBlockingMe(int userid, bool fBlock) { CacheFriends::setBlockingMe(userid, fBlock); }

// --- friends ---

Friend* ShellPlayers::getFriend(int userid) { return CacheFriends::getFriend(userid); }

bool ShellPlayers::allows(int access, int userid) { return Player::allows(access, isFriend(userid)); }

// --- the room ---

bool ShellPlayers::isPlayerInRoom(int userid) {
    return holds(roster().playersInRoom, userid) || holds(roster().npcsInRoom, userid);
}
bool ShellPlayers::isMobilePlayer(int userid) { return holds(roster().mobile, userid); }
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
    // The list may name the player himself. Taken out, a group of {me} becomes empty, which counts
    // as not grouped and ends the group boost.
    std::erase(roster().group, useridMe());
    if (roster().group.empty()) getMyState().boost->resetGroupBoost();
}

void ShellPlayers::addToGroup(int userid) { roster().group.push_back(userid); }
bool ShellPlayers::isPlayerInGroup(int userid) { return holds(roster().group, userid); }

// Somebody without a record counts as no member, so the answer can change when his record comes.
bool ShellPlayers::isGroupedWithMember() {
    return std::ranges::any_of(roster().group, [](int userid) {
        Ref<Player> player = getPlayer(userid);
        return player && player->isMember;
    });
}

// --- live help ---

int ShellPlayers::useridIAmHelping() { return roster().useridIAmHelping; }
void ShellPlayers::setUseridIAmHelping(int userid) { roster().useridIAmHelping = userid; }
int ShellPlayers::useridHelpingMe() { return roster().useridHelpingMe; }
void ShellPlayers::setUseridHelpingMe(int userid) { roster().useridHelpingMe = userid; }
Ref<Player> ShellPlayers::getPlayerHelpingMe() {
    // 0 stands for nobody and is never looked up.
    return useridHelpingMe() > 0 ? getPlayer(useridHelpingMe()) : nullptr;
}
Ref<Player> ShellPlayers::getPlayerIAmHelping() {
    return useridIAmHelping() > 0 ? getPlayer(useridIAmHelping()) : nullptr;
}

}  // namespace zantalia
