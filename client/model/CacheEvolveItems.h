#pragma once
#include "client/model/Evochoice.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsGetEvolveChoice : Params {
    explicit ParamsGetEvolveChoice(std::vector<Evochoice> choices) : rgevochoice(std::move(choices)) {}
    std::vector<Evochoice> rgevochoice;
};
struct ParamsGetNewTransmutationsReady : Params {
    explicit ParamsGetNewTransmutationsReady(std::vector<std::int32_t> ranks) : rgrank(std::move(ranks)) {}
    std::vector<std::int32_t> rgrank;
};

// What the player's evolving items can become, and which have changed since he last looked.
class CacheEvolveItems {
public:
    static void getEvochoice(Callback<void(ParamsGetEvolveChoice*)> callback, bool fForceLatestFromServer = false);
    static void setDirty();
    static void getNewTransmutationsReady(Callback<void(ParamsGetNewTransmutationsReady*)> callback);
    static std::vector<std::int32_t>& getNewTransmutationsInCache();
    // The player has looked at that item.
    static void clearNewTransmutation(std::int32_t rank);
    static void reset();
};

}  // namespace zantalia
