#pragma once
#include <vector>

#include "localworld/Accounts.h"
#include "localworld/Connection.h"

namespace localworld {

// The answer to every purchase: what it took from the purse and what is left there. Made before it, sent after it.
class Receipt {
public:
    explicit Receipt(const Account& buyer) : buyer_(buyer), coins_(buyer.coins), gems_(buyer.gems) {}
    void send(Connection& by, const Message& asked, Kserror status, const std::vector<Owned>& bought = {}) const;

private:
    const Account& buyer_;
    const std::int64_t coins_;
    const int gems_;
};

// What it says of a purchase.
Kserror statusOf(Purchase result);

}  // namespace localworld
