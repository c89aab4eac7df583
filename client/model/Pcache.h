#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "client/core/broadcasting/Subject.h"
#include "client/model/Player.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class EventReceivedPlayerInfo;

struct ParamsGetPlayerInfo : Params {
    explicit ParamsGetPlayerInfo(std::vector<Ref<Player>> players) : rgplayer(std::move(players)) {}
    // The only record; throws when there is none or more than one.
    const Ref<Player>& player() const;
    Player* getPlayer(int userid) const;  // none when he was not asked for

    std::vector<Ref<Player>> rgplayer;  // in the order of the ids
};

// Holds the one record of every player and crew that was asked for. Fresh details are merged into it. Whoever shows
// people watches changed(), and draws himself anew from here: what he asked the server then would tell of a change
// again.
class Pcache {
public:
    using Function = Callback<void(ParamsGetPlayerInfo*)>;

    static void ensureInit();
    static int useridMe();
    // The signed-in player, or none before his details have come.
    static Player* playerMe();
    static Player* getPlayer(int userid);
    static Player* getPlayerByName(std::string_view name);
    static bool hasPlayer(int userid) { return getPlayer(userid); }
    static void removePlayer(const Player& player);
    static void forEachPlayer(const std::function<void(Player&)>& visit);

    // Calls back with the records in the order of the ids: on the next frame when all are held, else when the server
    // has answered; with none when no answer will come. Asking again for what is on its way costs nothing.
    static void ensurePlayer(const std::vector<int>& rguserid, Function callback = nullptr,
                             bool fGetLatestFromServer = false);
    static void waitForPlayerMe(const Callback<void()>& callback);
    // With the record of the player's crew, or with none.
    static void ensureCrewForPlayer(int userid, Callback<void(Player*)> callback, bool fGetLatestFromServer = false);
    static void sendUIFlags();

    // For who reads details before this cache does. Does nothing when a record is held.
    static void hold(Ref<Player> player);
    static void onReceivedPlayerInfo(const EventReceivedPlayerInfo& event);
    static Subject& changed();

    // After a reconnect: the records stay, but whoever wants one has it asked for anew.
    static void reinit();
    static void reset();
};

}  // namespace zantalia
