#pragma once
#include <cstdint>

#include "client/shopping/HelperBuyItem.h"

namespace zantalia {

// What makes charms worth more just now. Slot machines tell it, and whoever sells charms shows it.
struct CharmLuck {
    // Whoever wears a charm wins the jackpot twice: how much that is, while he sits at a machine.
    static inline int coinJackpot = 0;
    // The charm that has paid such a jackpot, and its owner: his next one brings a second one.
    static inline std::int64_t jackpotId = 0;
    static inline int jackpotUserId = 0;

    static Purchase purchase() {
        return {.fIsCharmTotem = true,
                .f2for1Charm = jackpotId > 0,
                .coinJackpotBonus = coinJackpot,
                .jackpotId = jackpotId,
                .jackpotUserId = jackpotUserId,
                .onCharmPurchased = [] { jackpotId = 0; }};
    }
};

}  // namespace zantalia
