#include "client/model/ItemShopFields.h"

#include <stdexcept>

#include "client/protocol/MessageBody.h"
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

std::optional<Marketpost> Marketpost::parseFromMessage(const MessageBody& body) {
    const std::optional<Date> expires = Long::toDate(body.getLong(Tag::kDBSaleDate));
    if (!expires) return std::nullopt;
    const Ksaletype& type = Ksaletype::fromDbvalue(body.getInteger(Tag::kDBSaleType));
    if (type == Ksaletype::Marketplace) return Marketpost(expires, type, body.getInteger(Tag::kDBPrice));
    if (type == Ksaletype::Trade) return Marketpost(expires, type, 0, body.getString(Tag::kDBText));
    throw std::runtime_error("Uknown sale type");
}

}  // namespace zantalia
