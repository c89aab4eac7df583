#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Long.h"
#include "runtime/Ref.h"

namespace zantalia {

class Item;

// Whether a special shop sells an item now.
enum class Kmys { TooLate, SoldOut, ForSale, ComingSoon };

// The state of one item in a special shop. Its minutes are those left on sale, or until the sale begins; of what is
// sold out, less than 0: how long ago it was there.
class Mys : public runtime::Shared {
public:
    static constexpr int kAlways = 2147483647;  // minutes of what is sold without an end
    Mys(Kmys state, int item, int minutes) : kmys(state), itemid(item), dminute(minutes) {}

    Kmys kmys;
    int itemid;
    int dminute;
};

// An offer of the members' club: so many of the item, for a while. The state is that of the moment when it was made.
class MysPlatinum : public Mys {
public:
    MysPlatinum(int itemid, Long rowid, int citemForSale, int gemsBuyPrice, Date now, Date dateStart, Date dateEnd);
    void applyItemFieldOverrides(Item& item) const;

    Long rowid;  // the server's number of the offer
    int citemForSale;
    int gemsBuyPrice;
    Date dateStart, dateEnd;
};

}  // namespace zantalia
