#pragma once
#include "client/model/VeskBoost.h"

namespace zantalia {

// What the server tells of the player himself outside his record.
struct PlayerState {
    bool isHelper = false;   // answers questions of other players
    int vesk = 0;            // prize tokens
    bool fVeskTold = false;  // by the server: until then nobody knows whether there are any
    int veskPercent = 0;     // how full the meter is
    int unreadEmails = 0;
    int newComments = 0;
    int eventsToday = 0;
    int levelHeard = 0;         // the last one that the server has told of
    int levelTold = 0;          // the last one that the prize centre has shown
    int rezuriDailyIncome = 0;  // coins a day from complete collections
    Ref<VeskBoost> boost = runtime::make<VeskBoost>();
    Ref<VeskBoost> xpboost = runtime::make<VeskBoost>();  // holds the coin boost, too
};

}  // namespace zantalia
