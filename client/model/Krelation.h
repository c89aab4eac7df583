/*
 * Gives relations as shared constants, with a small holder that can point to one of them.
 */
#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// What one player is to another.
class Krelation : public Kenum {
public:
    constexpr Krelation(int value) : Kenum(std::int64_t(value)) {}
    static const Krelation Unknown, Self, Friend, Other, RequestedFriend, RequestedFriendDenied;
    static const Krelation& fromValue(int value);
    int value() const { return int(number()); }
};

// Holds a pointer so that it can be set to another relation later; it starts at Unknown instead of
// null.
struct Relation {
    const Krelation* krelation = &Krelation::Unknown;
};

}  // namespace zantalia
