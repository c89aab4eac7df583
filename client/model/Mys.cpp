/*
 * Works out whether an offer is on sale at a given moment, and puts its price and dates onto an
 * item.
 */
#include "client/model/Mys.h"

#include "client/model/Item.h"

namespace zantalia {

// Whole minutes, cut toward zero; negative when `to` lies before `from`.
static int minutes(Date from, Date to) { return int((to - from) / kMinutes); }

MysPlatinum::MysPlatinum(int itemid, Long rowid, int citemForSale, int gemsBuyPrice, Date now, Date dateStart,
                         Date dateEnd)
    : Mys(Kmys::ForSale, itemid, minutes(now, dateEnd)),
      rowid(rowid),
      citemForSale(citemForSale),
      gemsBuyPrice(gemsBuyPrice),
      dateStart(dateStart),
      dateEnd(dateEnd) {
    // Tested first, so being sold out outweighs the dates. The exact start and end moments both
    // still count as on sale.
    if (citemForSale == 0) {
        kmys = Kmys::SoldOut;
        dminute = 0;
    } else if (now < dateStart) {
        kmys = Kmys::ComingSoon;
        dminute = minutes(now, dateStart);
    } else if (now > dateEnd) {
        kmys = Kmys::TooLate;
        dminute = minutes(dateStart, dateEnd);
    }
}

void MysPlatinum::applyItemFieldOverrides(Item& item) const {
    item.buyPriceGems_ = gemsBuyPrice;
    item.shopFields().pctDiscount = 0;  // that is for the usual price
    item.startSaleDate_ = dateStart;
    item.endSaleDate_ = dateEnd;
    if (kmys == Kmys::ForSale) item.setCanBuy(true);
}

}  // namespace zantalia
