/*
 * Declares a set of numbered constants, passed around by reference, with value() for places that
 * need the plain number as an int.
 */
#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// What comes with a bonus jackpot.
class KjackpotBenefit : public Kenum {
public:
    using Kenum::Kenum;
    static const KjackpotBenefit BonusJackpot_2xJackpot, BonusJackpot_2xJackpot_2for1Charm,
        BonusJackpot_2xJackpot_2for1Charm_2for1CharmForAll, BonusJackpot_2xJackpot_JackpotForAll;
    static const KjackpotBenefit& fromID(int id);
    int value() const { return int(number()); }
};

}  // namespace zantalia
