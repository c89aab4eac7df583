/*
 * Defines the kinds of sale with their numbers and market marks, and finds a kind by its number.
 */
#include "client/model/Ksaletype.h"

namespace zantalia {

constinit const Ksaletype Ksaletype::Unknown{-1, false};
constinit const Ksaletype Ksaletype::Store{-5, false};
constinit const Ksaletype Ksaletype::Marketplace{1, true};
constinit const Ksaletype Ksaletype::Trade{2, true};

const Ksaletype& Ksaletype::fromDbvalue(int dbvalue) {
    return lookup<Ksaletype>(dbvalue, {&Unknown, &Store, &Marketplace, &Trade});
}

}  // namespace zantalia
