/*
 * Defines the relations between players as constants that need no start-up code, and finds one by
 * its number. A new relation needs a row in both places.
 */
#include "client/model/Krelation.h"

namespace zantalia {

constinit const Krelation Krelation::Unknown{0};
constinit const Krelation Krelation::Self{1};
constinit const Krelation Krelation::Friend{2};
constinit const Krelation Krelation::Other{3};
constinit const Krelation Krelation::RequestedFriend{4};
constinit const Krelation Krelation::RequestedFriendDenied{5};

const Krelation& Krelation::fromValue(int value) {
    return lookup<Krelation>(value, {&Unknown, &Self, &Friend, &Other, &RequestedFriend, &RequestedFriendDenied});
}

}  // namespace zantalia
