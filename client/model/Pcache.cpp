/*
 * Holds players by id and fetches those it lacks, answering a caller once all he asked for have
 * been dealt with. ensurePlayer makes one PlayerWait per call; a PlayerRequest stands for one
 * player and can serve several waits, so callers share questions. Replies enter at
 * onReceivedPlayerInfo, which updates the cache and then completes the request, which counts down
 * its waits. After reinit() the held players can still be read, but are fetched again when next
 * ensured.
 */
#include "client/model/Pcache.h"

#include <set>
#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/model/ItemEvents.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Purse.h"
#include "runtime/Log.h"

namespace zantalia {

namespace {

constexpr double kPlayerMeWait = 100;  // milliseconds between two looks

// A caller of ensurePlayer who waits for some of his players.
struct PlayerWait : runtime::Shared {
    // As the caller gave them, repeats included, so the answer has one entry for each id in the
    // same order.
    std::vector<int> userids;
    int missing = 0;
    Pcache::Function function;

    // After fail() has set the count to 0, a late answer takes it to -1, not to 0, so the caller
    // is not called a second time.
    void answered() {
        if (--missing == 0) tell();
    }
    void tell();
    void fail() {
        if (missing > 0) function(nullptr);
        missing = 0;
    }
};

struct PlayerRequest : ServerRequest {
    explicit PlayerRequest(int id) : userid(id) {}
    void call(Params* params) override {
        // Taken out first, so a callback that asks again cannot change the list being walked.
        const auto callers = std::exchange(waits, {});
        for (const Ref<PlayerWait>& wait : callers) {
            runtime::guarded("Player details", [&] { params ? wait->answered() : wait->fail(); });
        }
    }
    int userid;
    std::vector<Ref<PlayerWait>> waits;
};

struct PlayerCache {
    int useridMe = 0;
    bool fInit = false;
    std::map<int, Ref<Player>> players;
    std::set<int> old;  // those who may have changed while the connection was lost
    Ref<ServerRequestQueue> requests = makeCacheQueue();
};

PlayerCache& playerCache() {
    static auto& cache = *new PlayerCache;
    return cache;
}

// Looks the players up at the moment of answering. An id that is not held by then gives an empty
// entry.
void PlayerWait::tell() {
    std::vector<Ref<Player>> players;
    for (int userid : userids) players.emplace_back(Pcache::getPlayer(userid));
    function(runtime::make<ParamsGetPlayerInfo>(std::move(players)).get());
}

void requestPlayer(int userid, bool fLatest, const Ref<PlayerWait>& wait) {
    // What was sent before now may be older than what the caller wants to see.
    auto* pending = playerCache().requests->find<PlayerRequest>([&](PlayerRequest& one, bool fSent) {
        return one.userid == userid && !(fLatest && fSent);
    });
    // Counted for both ways below, since the request that holds the wait will answer it once.
    ++wait->missing;
    if (pending) return pending->waits.push_back(wait);
    auto request = runtime::make<PlayerRequest>(userid);
    request->waits.push_back(wait);
    playerCache().requests->ask(
        request, [userid] { return MessageHandlerCaches::instance().requestPlayerDetails(userid); },
        Repeat::AfterReconnect);
}

// Looks again every 100 milliseconds, without limit. Nothing here asks the server for the record,
// so another call has to bring it in.
void lookForPlayerMe(const Callback<void()>& function) {
    if (Pcache::playerMe()) return function();
    if (function) Delayer::queueAt(kPlayerMeWait, [function] { lookForPlayerMe(function); });
}

const PlayerReset::Entry kForgetPlayers(&Pcache::reset);

}  // namespace

const Ref<Player>& ParamsGetPlayerInfo::player() const {
    if (rgplayer.empty()) throw std::logic_error("Player was requested but none was found");
    if (rgplayer.size() > 1) throw std::logic_error("A single player was requested but multiple were found");
    // The checks above concern the number of entries; this one may still be empty.
    return rgplayer[0];
}

Player* ParamsGetPlayerInfo::getPlayer(int userid) const {
    for (const Ref<Player>& one : rgplayer) {
        if (one && one->getUserID() == userid) return one.get();
    }
    return nullptr;
}

void Pcache::ensureInit() {
    PlayerCache& cache = playerCache();
    // The flag is set before the handler is made, so a nested call from there returns at once.
    if (std::exchange(cache.fInit, true)) return;
    cache.useridMe = Interface::userID();
    MessageHandlerCaches::instance();
}

int Pcache::useridMe() { return playerCache().useridMe; }

Player* Pcache::playerMe() { return getPlayer(useridMe()); }

Player* Pcache::getPlayer(int userid) {
    const auto found = playerCache().players.find(userid);
    return found == playerCache().players.end() ? nullptr : found->second.get();
}

// Ignores case and searches just the players held. They are walked in order of id, so of two with
// the same name the lower id wins.
Player* Pcache::getPlayerByName(std::string_view name) {
    if (name.empty()) return nullptr;
    for (const auto& [userid, player] : playerCache().players) {
        if (lowerCase(player->getName()) == lowerCase(name)) return player.get();
    }
    return nullptr;
}

void Pcache::removePlayer(const Player& player) { playerCache().players.erase(player.getUserID()); }

void Pcache::forEachPlayer(const std::function<void(Player&)>& visit) {
    // A copy, so visit may add or remove players; its Refs keep each one alive until the walk
    // ends.
    const auto players = playerCache().players;
    for (const auto& [userid, player] : players) visit(*player);
}

void Pcache::ensurePlayer(const std::vector<int>& rguserid, Function callback, bool fGetLatestFromServer) {
    ensureInit();
    // Every id is checked before the first question is queued, so a bad one throws with nothing
    // half asked.
    for (int userid : rguserid) {
        if (userid <= 0) {
            throw std::invalid_argument("Requested Details for invalid user ID: " + std::to_string(userid));
        }
    }
    auto wait = runtime::make<PlayerWait>();
    wait->userids = rguserid;
    wait->function = std::move(callback);
    for (auto id = rguserid.begin(); id != rguserid.end(); ++id) {
        // For {7, 9, 7} the search before the last entry finds the first 7, so it is skipped. With
        // neither held, two requests are counted, yet the answer has three entries.
        const bool fAskedAlready = std::find(rguserid.begin(), id, *id) != id;
        const bool fKnown = hasPlayer(*id) && !playerCache().old.contains(*id);
        if (fAskedAlready || (fKnown && !fGetLatestFromServer)) continue;
        requestPlayer(*id, fGetLatestFromServer, wait);
    }
    // With nothing to fetch, as for an empty list, the answer goes through Delayer instead of
    // being called from here.
    if (wait->missing == 0 && wait->function) Delayer::queue([wait] { wait->tell(); });
}

void Pcache::waitForPlayerMe(const Callback<void()>& callback) {
    Delayer::queue([callback] { lookForPlayerMe(callback); });
}

// Crews are records in the same cache. The first round fetches the player, the second his crewID,
// and a record for which isCrew() holds ends the recursion. The callback gets none when the
// request fails, the record is not held or the player has no crew.
void Pcache::ensureCrewForPlayer(int userid, Callback<void(Player*)> callback, bool fGetLatestFromServer) {
    ensurePlayer(
        {userid},
        {callback,
         [callback, fGetLatestFromServer](ParamsGetPlayerInfo* params) {
             const Ref<Player> player = params ? params->player() : nullptr;
             if (!player || player->isCrew()) return callback(player.get());
             if (player->crewID == 0) return callback(nullptr);
             ensureCrewForPlayer(player->crewID, callback, fGetLatestFromServer);
         }},
        fGetLatestFromServer);
}

void Pcache::sendUIFlags() {
    if (const Player* me = playerMe()) MessageHandlerCaches::instance().sendUIFlags(me->uiVisible);
}

// An id already held keeps its object. The id is read beforehand because player is moved from in
// the next call.
void Pcache::hold(Ref<Player> player) {
    const int userid = player->getUserID();
    playerCache().players.try_emplace(userid, std::move(player));
}

void Pcache::onReceivedPlayerInfo(const EventReceivedPlayerInfo& event) {
    for (const Ref<Player>& fresh : event.rgplayer) {
        const int userid = fresh->getUserID();
        playerCache().old.erase(userid);
        if (Player* held = getPlayer(userid)) {
            // Changed in place, so pointers to the held player stay valid.
            Purse::change(*held, [&] { held->copyFrom(*fresh); });
        } else {
            hold(fresh);
        }
        auto request =
            playerCache().requests->take<PlayerRequest>([&](const PlayerRequest& one) { return one.userid == userid; });
        // Comes after the cache is updated, because waiting callers are answered from the cache.
        // The params passed here serve PlayerRequest just as a sign of success.
        if (request) request->doCallback(runtime::make<ParamsGetPlayerInfo>(event.rgplayer).get());
    }
    changed().notifyObservers();
}

Subject& Pcache::changed() {
    static auto& subject = *new Subject;
    return subject;
}

// Clearing fInit makes the next ensureInit read the user id again.
void Pcache::reinit() {
    for (const auto& [userid, player] : playerCache().players) playerCache().old.insert(userid);
    playerCache().fInit = false;
}

void Pcache::reset() {
    // Waiting callers are failed first, while the players are still held.
    playerCache().requests->failAll();
    playerCache().players.clear();
    playerCache().old.clear();
    playerCache().fInit = false;
    playerCache().useridMe = 0;
}

}  // namespace zantalia
