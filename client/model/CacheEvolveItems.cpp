/*
 * Caches what the player's items can evolve into and the ranks of those newly ready, and asks the
 * server for what is not held. Answers go to callbacks, with null when no reply came. setDirty
 * drops the choices so that the next getEvochoice asks again, and reset forgets everything.
 */
#include "client/model/CacheEvolveItems.h"

#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/model/EvolveRequests.h"
#include "client/model/Pcache.h"

namespace zantalia {

namespace {

struct EvolveCache {
    std::optional<std::vector<Evochoice>> choices;
    std::optional<std::vector<int>> ranks;
    bool fToldServer = false;
    std::vector<int> none;
};

EvolveCache& evolveCache() {
    static auto& cache = *new EvolveCache;
    return cache;
}

const PlayerReset::Entry kForgetEvolving(&CacheEvolveItems::reset);

}  // namespace

void CacheEvolveItems::getEvochoice(Callback<void(ParamsGetEvolveChoice*)> callback, bool fForceLatestFromServer) {
    // Copies the choices at the time of the call, so a setDirty before the delayed callback runs
    // does not empty its answer.
    const auto tell = [callback] {
        auto params = runtime::make<ParamsGetEvolveChoice>(evolveCache().choices.value_or(std::vector<Evochoice>()));
        Delayer::queue([=] { callback(params.get()); });
    };
    if (evolveCache().choices && !fForceLatestFromServer) return tell();
    runtime::make<SreqGetEvolveChoice>()->send({callback, [callback, tell](SretvalGetEvolveChoice* reply) {
                                                    if (!reply) return callback(nullptr);
                                                    evolveCache().choices = reply->things;
                                                    tell();
                                                }});
}

void CacheEvolveItems::setDirty() { evolveCache().choices.reset(); }

void CacheEvolveItems::getNewTransmutationsReady(Callback<void(ParamsGetNewTransmutationsReady*)> callback) {
    const Player* me = Pcache::playerMe();
    // With no ranks held and no player, or his flag down, the answer is an empty list. ranks stays
    // unset then, so a later call can still ask once the flag is up.
    if (evolveCache().ranks || !me || !me->fNewTransmutationsReady()) {
        auto params = runtime::make<ParamsGetNewTransmutationsReady>(getNewTransmutationsInCache());
        return Delayer::queue([=] { callback(params.get()); });
    }
    runtime::make<SreqEvolveNotifications>(SreqEvolveNotifications::KactionAsk)
        ->send({callback, [callback](SretvalEvolveNotifications* reply) {
                    if (!reply) return callback(nullptr);
                    evolveCache().ranks = reply->ranks;
                    callback(runtime::make<ParamsGetNewTransmutationsReady>(reply->ranks).get());
                }});
}

std::vector<int>& CacheEvolveItems::getNewTransmutationsInCache() {
    EvolveCache& cache = evolveCache();
    if (cache.ranks) return *cache.ranks;
    // The caller gets a reference he may write to, so whatever was put into none is thrown away
    // before it is handed out again.
    cache.none.clear();
    return cache.none;
}

void CacheEvolveItems::clearNewTransmutation(int rank) {
    std::vector<int>& ranks = getNewTransmutationsInCache();
    const auto found = std::find(ranks.begin(), ranks.end(), rank);
    if (found == ranks.end()) return;
    ranks.erase(found);
    // The server is told once: with 3 and 5 held, clearing 3 sends the message and clearing 5
    // changes the local list alone, until reset clears the flag.
    if (std::exchange(evolveCache().fToldServer, true)) return;
    runtime::make<SreqEvolveNotifications>(SreqEvolveNotifications::KactionClear)->send();
}

void CacheEvolveItems::reset() { evolveCache() = EvolveCache(); }

}  // namespace zantalia
