/*
 * Pairs the number of a kind of sale with whether it belongs to the market.
 */
#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// How an item is offered for sale.
class Ksaletype : public Kenum {
public:
    constexpr Ksaletype(int dbvalue, bool fInMarket) : Kenum(std::int64_t(dbvalue)), fInMarket_(fInMarket) {}
    static const Ksaletype Unknown, Store, Marketplace, Trade;
    static const Ksaletype& fromDbvalue(int dbvalue);
    int dbvalue() const { return int(number()); }
    bool fInMarket() const { return fInMarket_; }

private:
    // True for Marketplace and Trade, the two kinds that Marketpost::of accepts.
    bool fInMarket_;
};

}  // namespace zantalia
