#pragma once
#include "client/core/helpers/Time.h"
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
    Mys(Kmys state, std::int32_t item, std::int32_t minutes) : kmys(state), itemid(item), dminute(minutes) {}

    Kmys kmys;
    std::int32_t itemid;
    std::int32_t dminute;
};

// An offer of the members' club: so many of the item, for a while. The state is that of the moment when it was made.
class MysPlatinum : public Mys {
public:
    MysPlatinum(std::int32_t itemid, Long rowid, std::int32_t citemForSale, std::int32_t gemsBuyPrice, Date now,
                Date dateStart, Date dateEnd);
    void applyItemFieldOverrides(Item& item) const;

    Long rowid;  // the server's number of the offer
    std::int32_t citemForSale;
    std::int32_t gemsBuyPrice;
    Date dateStart, dateEnd;
};

}  // namespace zantalia
