#include "client/model/ItemShopFields.h"

#include <stdexcept>

#include "client/model/ItemRecord.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {
constexpr Date kDefaultListing = 5 * 24 * 60 * 60 * 1000;  // five days
}

Marketpost::Marketpost(std::optional<Date> expires, const Ksaletype& saletype, std::int32_t askingPrice,
                       std::string tradeDescription)
    : dateExpires(expires ? *expires : runtime::Clock::date() + kDefaultListing),
      ksaletype(&saletype),
      ccoinAskingPrice(askingPrice),
      stTradeDescription(std::move(tradeDescription)) {}

std::optional<Marketpost> Marketpost::of(const ItemRecord& item) {
    if (!item.m_SaleDate) return std::nullopt;
    const Ksaletype& type = Ksaletype::fromDbvalue(item.m_SaleType);
    if (type == Ksaletype::Marketplace) return Marketpost(item.m_SaleDate, type, item.m_AskingPrice);
    if (type == Ksaletype::Trade) return Marketpost(item.m_SaleDate, type, 0, item.m_TradeDescription);
    throw std::runtime_error("Uknown sale type");
}

}  // namespace zantalia
