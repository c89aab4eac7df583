#pragma once
#include "client/model/Evochoice.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsGetEvolveChoice : Params {
    explicit ParamsGetEvolveChoice(std::vector<Evochoice> choices) : rgevochoice(std::move(choices)) {}
    std::vector<Evochoice> rgevochoice;
};
struct ParamsGetNewTransmutationsReady : Params {
    explicit ParamsGetNewTransmutationsReady(std::vector<int> ranks) : rgrank(std::move(ranks)) {}
    std::vector<int> rgrank;
};

// What the player's evolving items can become, and which have changed since he last looked.
class CacheEvolveItems {
public:
    static void getEvochoice(Callback<void(ParamsGetEvolveChoice*)> callback, bool fForceLatestFromServer = false);
    static void setDirty();
    static void getNewTransmutationsReady(Callback<void(ParamsGetNewTransmutationsReady*)> callback);
    static std::vector<int>& getNewTransmutationsInCache();
    // The player has looked at that item.
    static void clearNewTransmutation(int rank);
    static void reset();
};

}  // namespace zantalia
