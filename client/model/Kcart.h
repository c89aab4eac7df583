/*
 * Describes a kind of list by its number, how many items it may hold and whether it is read-only,
 * all fixed when the constants are built.
 */
#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The lists of items that a player keeps.
class Kcart : public Kenum {
public:
    constexpr Kcart(int value, int citemMax, bool fReadOnly)
        : Kenum(std::int64_t(value)), citemMax_(citemMax), fReadOnly_(fReadOnly) {}
    static const Kcart Unknown, Shopping, Wishlist, BragBag, Marketplace;
    static const Kcart& fromValue(int value);

    int value() const { return int(number()); }
    int citemMax() const { return citemMax_; }
    bool fReadOnly() const { return fReadOnly_; }

private:
    // 0 for Unknown and Marketplace, 100 or 500 for the others.
    int citemMax_;
    bool fReadOnly_;
};

}  // namespace zantalia
