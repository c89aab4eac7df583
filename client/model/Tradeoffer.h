#pragma once
#include "client/model/Item.h"
#include "client/protocol/Message.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

// Some of a seller's items, asked for in exchange for one's own and coins.
class Tradeoffer : public runtime::Shared {
public:
    using Thing = TradedThing;
    static Ref<Tradeoffer> fromItems(int useridSelling, const Item::List& rgitemSelling, int ccoinOffer,
                                     int useridOffering, std::string nameOffering, const Item::List& rgitemOffering);
    // An offer made to the signed-in player.
    static Ref<Tradeoffer> fromRecord(const OpenOffer& record);
    OfferTrade createOfferTradeMessage() const;
    TradeItems createAcceptTradeOfferMessage(bool fAccept) const;

    Long offerid;  // 0 until the server has it
    int useridSelling = 0, useridOffering = 0;
    std::string nameOffering;
    int ccoinOffer = 0;
    std::vector<TradedThing> selling, offering;
};

}  // namespace zantalia
