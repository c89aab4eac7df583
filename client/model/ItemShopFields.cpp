/*
 * Turns the sale fields of an item record into a marketplace listing. Marketpost::of tests the
 * sale date first and then the kind of sale; the constructor supplies an expiry itself when it is
 * given none.
 */
#include "client/model/ItemShopFields.h"

#include <stdexcept>

#include "client/model/CacheSystemInfo.h"
#include "client/model/ItemRecord.h"
#include "client/model/NativeProperties.h"

namespace zantalia {

static Date listingEnds() { return CacheSystemInfo::now() + NativeProperties::cdayMarketSaleLength * kDays; }

Marketpost::Marketpost(std::optional<Date> expires, const Ksaletype& saletype, int askingPrice,
                       std::string tradeDescription)
    : dateExpires(expires ? *expires : listingEnds()),
      ksaletype(&saletype),
      ccoinAskingPrice(askingPrice),
      tradeDescription(std::move(tradeDescription)) {}

std::optional<Marketpost> Marketpost::of(const ItemRecord& item) {
    if (!item.saleDate_) return std::nullopt;
    // Looked up only for a record with a sale date, so an unlisted item cannot reach the throw
    // below, whatever its sale type says.
    const Ksaletype& type = Ksaletype::fromDbvalue(item.saleType_);
    if (type == Ksaletype::Marketplace) return Marketpost(item.saleDate_, type, item.askingPrice_);
    // A trade carries its description instead of a price, so the coins are 0.
    if (type == Ksaletype::Trade) return Marketpost(item.saleDate_, type, 0, item.tradeDescription_);
    throw std::runtime_error("Uknown sale type");
}

}  // namespace zantalia
