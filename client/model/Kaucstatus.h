/*
 * Gives the states of an auction as numbered constants on top of Kenum; value() casts the number
 * back to the int that the constructor widened.
 */
#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// How far an auction is.
class Kaucstatus : public Kenum {
public:
    constexpr Kaucstatus(int value) : Kenum(std::int64_t(value)) {}
    static const Kaucstatus Started, NotStartedYet, EndedWithWinner, EndedNoBids, EndedWinnerNoPay, EndedWinnerPaid,
        Any;
    static const Kaucstatus& fromValue(int value);
    int value() const { return int(number()); }
};

}  // namespace zantalia
