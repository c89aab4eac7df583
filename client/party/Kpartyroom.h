#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// What a room is at the time of a party.
class Kpartyroom : public Kenum {
public:
    constexpr Kpartyroom(int value) : Kenum(std::int64_t(value)) {}
    static const Kpartyroom Main, NoHostYet, Overflow, PartyOver, NoPartyScheduled;
    static const Kpartyroom& fromValue(int value);
    int value() const { return int(number()); }
};

}  // namespace zantalia
