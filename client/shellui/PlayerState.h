#pragma once
#include "client/model/VeskBoost.h"

namespace zantalia {

// What the server tells of the player himself outside his record.
struct PlayerState {
    bool isHelper = false;         // answers questions of other players
    std::int32_t vesk = 0;         // prize tokens
    bool fVeskTold = false;        // by the server: until then nobody knows whether there are any
    std::int32_t veskPercent = 0;  // how full the meter is
    std::int32_t unreadEmails = 0;
    std::int32_t newComments = 0;
    std::int32_t eventsToday = 0;
    std::int32_t levelHeard = 0;         // the last one that the server has told of
    std::int32_t levelTold = 0;          // the last one that the prize centre has shown
    std::int32_t rezuriDailyIncome = 0;  // coins a day from complete collections
    Ref<VeskBoost> boost = runtime::make<VeskBoost>();
    Ref<VeskBoost> xpboost = runtime::make<VeskBoost>();  // holds the coin boost, too
};

}  // namespace zantalia
