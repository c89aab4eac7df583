/*
 * Defines the lists with their number, capacity and read-only mark, and finds one by its number.
 */
#include "client/model/Kcart.h"

namespace zantalia {

constinit const Kcart Kcart::Unknown{-1, 0, false};
constinit const Kcart Kcart::Shopping{1, 100, false};
constinit const Kcart Kcart::Wishlist{2, 500, false};
constinit const Kcart Kcart::BragBag{3, 500, false};
// The one read-only list, with a capacity of 0.
constinit const Kcart Kcart::Marketplace{0, 0, true};

const Kcart& Kcart::fromValue(int value) {
    return lookup<Kcart>(value, {&Unknown, &Shopping, &Wishlist, &BragBag, &Marketplace});
}

}  // namespace zantalia
