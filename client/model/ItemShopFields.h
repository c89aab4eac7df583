#pragma once
#include <optional>
#include <string>

#include "client/core/time/Time.h"
#include "client/model/Ksaletype.h"
#include "runtime/Ref.h"

namespace zantalia {

struct ItemRecord;
class Mys;

// What an item has in a shop only.
class ItemShopFields : public runtime::Shared {
public:
    // From percent * 100 + day.
    void parseSaleDiscount(int dbOnSale) {
        dateOnSale = dbOnSale % 100;
        pctDiscount = dbOnSale / 100 / 100.0;
    }

    int ownerID_ = 0;  // the player who sells it on the marketplace
    std::string ownerName_;
    int dateOnSale = 0;
    double pctDiscount = 0;
    runtime::Ref<Mys> mys;
};

// An item's listing on the marketplace, for coins or for other items.
struct Marketpost {
    Marketpost(std::optional<Date> dateExpires, const Ksaletype& ksaletype, int ccoinAskingPrice,
               std::string tradeDescription = {});
    // None when the item is not listed. Throws for a kind of sale that no player can offer.
    static std::optional<Marketpost> of(const ItemRecord& item);

    Date dateExpires;
    const Ksaletype* ksaletype;
    int ccoinAskingPrice;
    std::string tradeDescription;
};

}  // namespace zantalia
