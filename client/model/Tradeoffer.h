#pragma once
#include "client/model/Item.h"
#include "client/protocol/Message.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

// Some of a seller's items, asked for in exchange for one's own and coins.
class Tradeoffer : public runtime::Shared {
public:
    using Thing = TradedThing;
    static Ref<Tradeoffer> fromItems(
        std::int32_t useridSelling, const Item::List& rgitemSelling, std::int32_t ccoinOffer,
        std::int32_t useridOffering, std::string nameOffering, const Item::List& rgitemOffering);
    // An offer made to the signed-in player.
    static Ref<Tradeoffer> fromRecord(const OpenOffer& record);
    OfferTrade createOfferTradeMessage() const;
    TradeItems createAcceptTradeOfferMessage(bool fAccept) const;

    Long offerid;  // 0 until the server has it
    std::int32_t useridSelling = 0, useridOffering = 0;
    std::string nameOffering;
    std::int32_t ccoinOffer = 0;
    std::vector<TradedThing> selling, offering;
};

}  // namespace zantalia
