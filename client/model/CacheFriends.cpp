/*
 * Holds friend lists by user, relations between pairs of players and the two block lists of the
 * signed-in player, and tells observers through changed(). One queue carries the requests that
 * await an answer; the onReceived methods take the one an answer belongs to, store what is to be
 * kept and call back. ensureInit loads the blocks and the player's own friends. His friend list
 * and blocks outrank a stored relation, which getRelationInfo checks on each read.
 */
#include "client/model/CacheFriends.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/core/data_structures/Mmap.h"
#include "client/core/time/Delayer.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Player.h"

namespace zantalia {

namespace {

struct FriendCountRequest : ServerRequestFor<ParamsGetFriendCount> {
    FriendCountRequest(int userid, Callback<void(ParamsGetFriendCount*)> function)
        : ServerRequestFor(std::move(function)), userid(userid) {}
    int userid;
};
struct FriendListRequest : ServerRequestFor<ParamsEnsureFriendList> {
    FriendListRequest(int userid, bool fMembers, Callback<void(ParamsEnsureFriendList*)> function)
        : ServerRequestFor(std::move(function)), userid(userid), fCrew(fMembers) {}
    int userid;
    bool fCrew;
};
struct RelationRequest : ServerRequestFor<ParamsEnsureRelationInfo> {
    RelationRequest(int asking, int askingAbout, Callback<void(ParamsEnsureRelationInfo*)> function)
        : ServerRequestFor(std::move(function)), useridAsking(asking), useridAskingAbout(askingAbout) {}
    int useridAsking, useridAskingAbout;
};

// Nobody waits for the blocks, so call does nothing; the request exists to be queued and asked
// again after a reconnect.
struct BlocksRequest : ServerRequest {
    void call(Params*) override {}
};

struct FriendsCache {
    bool fInit = false;
    Ref<ServerRequestQueue> requests = makeCacheQueue();
    std::map<int, Friend::List> lists;
    // Keyed by who asks and then whom he asks about, so the two directions of a pair are stored
    // apart.
    Mmap<Relation, int, int> relations;
    std::vector<int> meBlocking, blockingMe;
};

// Built on first use and never destroyed, so it can be reached during static initialization and at
// exit.
FriendsCache& friendsCache() {
    static auto& cache = *new FriendsCache;
    return cache;
}

bool holds(const std::vector<int>& ids, int userid) { return std::find(ids.begin(), ids.end(), userid) != ids.end(); }

void setIn(std::vector<int>& ids, int userid, bool fHeld) {
    // Leaving early when nothing changes keeps an id from being in the list twice, and makes sure
    // the find below hits an entry to erase.
    if (fHeld == holds(ids, userid)) return;
    if (fHeld) {
        ids.push_back(userid);
    } else {
        ids.erase(std::find(ids.begin(), ids.end(), userid));
    }
}

const PlayerReset::Entry kForgetFriends(&CacheFriends::reset);

}  // namespace

void CacheFriends::ensureInit() {
    // The flag is set before anything is asked, so further calls do nothing until reset clears it.
    if (std::exchange(friendsCache().fInit, true)) return;
    friendsCache().requests->ask(
        runtime::make<BlocksRequest>(), [] { return MessageHandlerCaches::instance().requestBlocks(); },
        Repeat::AfterReconnect);
    ensureFriendList(Interface::userID(), false, nullptr, true);
}

void CacheFriends::getFriendCount(int userid, bool fCrew, Callback<void(ParamsGetFriendCount*)> callback) {
    // The count is asked for each time; a held list is not used for it. The last argument, true
    // here and false in ensureFriendList, tells the two questions apart.
    friendsCache().requests->ask(
        runtime::make<FriendCountRequest>(userid, std::move(callback)),
        [=] { return MessageHandlerCaches::instance().requestFriendOrMembers(userid, fCrew, true); },
        Repeat::AfterReconnect);
}

void CacheFriends::ensureFriendList(int userid, bool fCrew, Callback<void(ParamsEnsureFriendList*)> callback,
                                    bool fForceServerUpdate) {
    const auto held = friendsCache().lists.find(userid);
    if (!fForceServerUpdate && held != friendsCache().lists.end()) {
        auto params = runtime::make<ParamsEnsureFriendList>(userid, fCrew, held->second);
        if (callback) Delayer::queue([=] { callback(params.get()); });
        return;
    }
    friendsCache().requests->ask(
        runtime::make<FriendListRequest>(userid, fCrew, std::move(callback)),
        [=] { return MessageHandlerCaches::instance().requestFriendOrMembers(userid, fCrew, false); },
        Repeat::AfterReconnect);
}

// The list is a copy but its entries are shared, so a later setOnline shows in it, too.
Friend::List CacheFriends::getFriendList(int userid) {
    const auto held = friendsCache().lists.find(userid);
    return held == friendsCache().lists.end() ? Friend::List() : held->second;
}

// Looks in the signed-in player's own list. The plain pointer lasts while something holds the
// entry; a newly received list replaces them all.
Friend* CacheFriends::getFriend(int userid) {
    const auto held = friendsCache().lists.find(Interface::userID());
    if (held == friendsCache().lists.end()) return nullptr;
    for (const Ref<Friend>& one : held->second) {
        if (one->getUserID() == userid) return one.get();
    }
    return nullptr;
}

void CacheFriends::removeFriend(int userid) {
    // Dropped here without waiting for the server, which is told even if he was not in the list.
    dropFriend(userid);
    MessageHandlerCaches::instance().requestDropFriend(userid);
}

// --- the player's own ---

Subject& CacheFriends::changed() {
    static auto& subject = *new Subject;
    return subject;
}

void CacheFriends::setFriends(Friend::List friends) {
    friendsCache().lists[Interface::userID()] = std::move(friends);
    changed().notifyObservers();
}

void CacheFriends::addFriend(const Player& player) {
    if (fMyFriend(player.getUserID())) return;
    const Ref<Friend>& entry = friendsCache().lists[Interface::userID()].emplace_back(runtime::make<Friend>());
    entry->updateFromPlayer(&player);
    changed().notifyObservers();
}

void CacheFriends::dropFriend(int userid) {
    if (!fMyFriend(userid)) return;
    std::erase_if(
        friendsCache().lists[Interface::userID()], [&](const Ref<Friend>& one) { return one->getUserID() == userid; });
    friendsCache().relations.remove(Interface::userID(), userid);  // a request from before he was one
    changed().notifyObservers();
}

// Tells it when he comes or goes by that.
static void changeFriend(int userid, const std::function<void(Friend&)>& change) {
    Friend* entry = CacheFriends::getFriend(userid);
    if (!entry) return;
    // Remembered before change runs, to compare afterwards. A change of flags that leaves the
    // online state alone passes without telling observers.
    const bool fBefore = entry->isOnline();
    change(*entry);
    if (entry->isOnline() != fBefore) CacheFriends::changed().notifyObservers();
}

void CacheFriends::setOnline(int userid, bool fOnline) {
    changeFriend(userid, [=](Friend& entry) { entry.setOnline(fOnline); });
}

void CacheFriends::setFlags(int userid, Long flags) {
    changeFriend(userid, [=](Friend& entry) { entry.setFlags(flags); });
}

// --- what players are to each other ---

void CacheFriends::ensureRelationInfo(int useridAsking, int useridAskingAbout,
                                      Callback<void(ParamsEnsureRelationInfo*)> callback, bool fForceServerUpdate) {
    if (useridAsking == 0) throw std::invalid_argument("Invalid useridAsking");
    if (useridAskingAbout == 0) throw std::invalid_argument("Invalid useridAskingAbout");
    std::optional<Relation> relation;
    if (!fForceServerUpdate) relation = getRelationInfo(useridAsking, useridAskingAbout);
    // A player asking about himself is answered without the server, even when fForceServerUpdate
    // is set.
    if (!relation && useridAsking == useridAskingAbout) {
        relation = Relation{&Krelation::Self};
        setRelationInfo(useridAsking, useridAskingAbout, *relation);
    }
    if (relation) {
        auto params = runtime::make<ParamsEnsureRelationInfo>(useridAsking, useridAskingAbout, *relation);
        if (callback) Delayer::queue([=] { callback(params.get()); });
        return;
    }
    friendsCache().requests->ask(
        runtime::make<RelationRequest>(useridAsking, useridAskingAbout, std::move(callback)),
        [=] { return MessageHandlerCaches::instance().requestRelationship(useridAsking, useridAskingAbout); },
        Repeat::AfterReconnect);
}

std::optional<Relation> CacheFriends::getRelationInfo(int useridAsking, int useridAskingAbout) {
    const Relation* held = friendsCache().relations.getMap(useridAsking, useridAskingAbout);
    if (useridAsking == Interface::userID()) {
        // The friend list wins over the stored relation, so an older one, such as a request, is
        // not returned once he is a friend.
        if (fMyFriend(useridAskingAbout)) return Relation{&Krelation::Friend};
        // The relation is over: a block has ended what he asked, too.
        const bool fBlocked = fMeBlocking(useridAskingAbout) || fBlockingMe(useridAskingAbout);
        // A stored Friend for someone no longer in the list is out of date, so it counts as
        // unknown, and ensureRelationInfo then asks the server.
        if (held && (fBlocked || held->krelation == &Krelation::Friend)) return std::nullopt;
    }
    return held ? std::optional(*held) : std::nullopt;
}

void CacheFriends::setRelationInfo(int useridAsking, int useridAskingAbout, Relation relation) {
    const Relation* held = friendsCache().relations.getMap(useridAsking, useridAskingAbout);
    // Compared before setMap, since held may point at the very entry it overwrites. Storing the
    // same relation again tells nobody.
    const bool fSame = held && held->krelation == relation.krelation;
    friendsCache().relations.setMap(relation, useridAsking, useridAskingAbout);
    if (!fSame) changed().notifyObservers();
}

bool CacheFriends::fMeBlocking(int userid) { return holds(friendsCache().meBlocking, userid); }

bool CacheFriends::fBlockingMe(int userid) { return holds(friendsCache().blockingMe, userid); }

void CacheFriends::setBlock(int userid, bool fBlock) {
    // Takes effect here without waiting for the server. setBlockingMe keeps the other direction
    // and sends nothing.
    setIn(friendsCache().meBlocking, userid, fBlock);
    MessageHandlerCaches::instance().sendBlock(userid, fBlock);
    changed().notifyObservers();
}

void CacheFriends::setBlockingMe(int userid, bool fBlock) {
    setIn(friendsCache().blockingMe, userid, fBlock);
    changed().notifyObservers();
}

// The player's own list comes unasked, too, while he waits for somebody else's.
void CacheFriends::onReceivedFriends(int userid, Friend::List rgfriend, int cfriendTotal) {
    // The answer goes to a count or list request for the same user; when there is none, it is
    // dropped and not stored.
    const Ref<ServerRequest> request = friendsCache().requests->take<ServerRequest>([userid](const ServerRequest& one) {
        const auto* count = dynamic_cast<const FriendCountRequest*>(&one);
        const auto* list = dynamic_cast<const FriendListRequest*>(&one);
        return (count && count->userid == userid) || (list && list->userid == userid);
    });
    if (runtime::as<FriendCountRequest>(request)) {
        request->doCallback(runtime::make<ParamsGetFriendCount>(userid, cfriendTotal).get());
    } else if (const Ref<FriendListRequest> list = runtime::as<FriendListRequest>(request)) {
        // The list is copied here and moved into the callback's params below, so this must come
        // first. His own goes through setFriends, which tells observers; another's is stored
        // quietly.
        userid == Interface::userID() ? setFriends(rgfriend) : void(friendsCache().lists[userid] = rgfriend);
        request->doCallback(runtime::make<ParamsEnsureFriendList>(userid, list->fCrew, std::move(rgfriend)).get());
    }
}

void CacheFriends::onReceivedRelationship(Relation relation) {
    const Ref<RelationRequest> request = friendsCache().requests->take<RelationRequest>();
    if (!request) return;
    // The answer names no players, so the pair comes from the waiting request.
    setRelationInfo(request->useridAsking, request->useridAskingAbout, relation);
    request->doCallback(
        runtime::make<ParamsEnsureRelationInfo>(request->useridAsking, request->useridAskingAbout, relation).get());
}

void CacheFriends::onReceivedBlocks(std::vector<int> rguseridMeBlocking, std::vector<int> rguseridBlockingMe) {
    // The result is not looked at: the lists replace the old ones whether or not a request was
    // waiting.
    friendsCache().requests->take<BlocksRequest>();
    friendsCache().meBlocking = std::move(rguseridMeBlocking);
    friendsCache().blockingMe = std::move(rguseridBlockingMe);
    changed().notifyObservers();
}

void CacheFriends::reset() {
    FriendsCache& cache = friendsCache();
    cache.requests->failAll();
    // Lets the next ensureInit load the blocks and friends again.
    cache.fInit = false;
    cache.lists.clear();
    cache.relations.clear();
    cache.meBlocking.clear();
    cache.blockingMe.clear();
}

}  // namespace zantalia
