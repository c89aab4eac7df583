#pragma once
#include "client/model/VeskBoost.h"

namespace zantalia {

// What the server tells of the player himself outside his record.
struct PlayerState {
    bool m_isHelper = false;         // answers questions of other players
    std::int32_t m_vesk = 0;         // prize tokens
    bool m_fVeskTold = false;        // by the server: until then nobody knows whether there are any
    std::int32_t m_veskPercent = 0;  // how full the meter is
    std::int32_t m_unreadEmails = 0;
    std::int32_t m_newComments = 0;
    std::int32_t m_eventsToday = 0;
    std::int32_t m_levelHeard = 0;         // the last one that the server has told of
    std::int32_t m_levelTold = 0;          // the last one that the prize centre has shown
    std::int32_t m_rezuriDailyIncome = 0;  // coins a day from complete collections
    Ref<VeskBoost> m_boost = runtime::make<VeskBoost>();
    Ref<VeskBoost> m_xpboost = runtime::make<VeskBoost>();  // holds the coin boost, too
};

}  // namespace zantalia
