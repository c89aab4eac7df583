/*
 * Gives the four benefits of a bonus jackpot their numbers, 1 to 4, and turns a number back into
 * its shared constant.
 */
#include "client/catalog/KjackpotBenefit.h"

namespace zantalia {

constinit const KjackpotBenefit KjackpotBenefit::BonusJackpot_2xJackpot{1};
constinit const KjackpotBenefit KjackpotBenefit::BonusJackpot_2xJackpot_2for1Charm{2};
constinit const KjackpotBenefit KjackpotBenefit::BonusJackpot_2xJackpot_2for1Charm_2for1CharmForAll{3};
constinit const KjackpotBenefit KjackpotBenefit::BonusJackpot_2xJackpot_JackpotForAll{4};

// Searches just this list by number, so a benefit added above must be named here too.
const KjackpotBenefit& KjackpotBenefit::fromID(int id) {
    return lookup<KjackpotBenefit>(
        id, {&BonusJackpot_2xJackpot, &BonusJackpot_2xJackpot_2for1Charm,
             &BonusJackpot_2xJackpot_2for1Charm_2for1CharmForAll, &BonusJackpot_2xJackpot_JackpotForAll});
}

}  // namespace zantalia
