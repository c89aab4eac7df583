/*
 * Defines the auction states as constants that are ready before any code runs, and finds the one
 * that belongs to a number.
 */
#include "client/model/Kaucstatus.h"

namespace zantalia {

constinit const Kaucstatus Kaucstatus::Started{2};
constinit const Kaucstatus Kaucstatus::NotStartedYet{1};
constinit const Kaucstatus Kaucstatus::EndedWithWinner{3};
constinit const Kaucstatus Kaucstatus::EndedNoBids{4};
constinit const Kaucstatus Kaucstatus::EndedWinnerNoPay{5};
constinit const Kaucstatus Kaucstatus::EndedWinnerPaid{6};
constinit const Kaucstatus Kaucstatus::Any{7};

const Kaucstatus& Kaucstatus::fromValue(int value) {
    // A new state must be added here too, since lookup is given just these rows.
    return lookup<Kaucstatus>(
        value, {&Started, &NotStartedYet, &EndedWithWinner, &EndedNoBids, &EndedWinnerNoPay, &EndedWinnerPaid, &Any});
}

}  // namespace zantalia
