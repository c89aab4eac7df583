#include "client/model/Tradeoffer.h"

#include "client/boot/Interface.h"
#include "client/model/Player.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

std::vector<TradedThing> thingsOf(int owner, const Item::List& items) {
    std::vector<TradedThing> things;
    for (const Ref<Item>& item : items) things.push_back({owner, item->getItemID(), item->getRank()});
    return things;
}

}  // namespace

Ref<Tradeoffer> Tradeoffer::fromItems(int useridSelling, const Item::List& rgitemSelling, int ccoinOffer,
                                      int useridOffering, std::string nameOffering, const Item::List& rgitemOffering) {
    auto offer = runtime::make<Tradeoffer>();
    offer->useridSelling = useridSelling;
    offer->selling = thingsOf(useridSelling, rgitemSelling);
    offer->ccoinOffer = ccoinOffer;
    offer->useridOffering = useridOffering;
    offer->nameOffering = std::move(nameOffering);
    offer->offering = thingsOf(useridOffering, rgitemOffering);
    return offer;
}

Ref<Tradeoffer> Tradeoffer::fromRecord(const OpenOffer& record) {
    auto offer = runtime::make<Tradeoffer>();
    offer->offerid = record.id;
    offer->useridSelling = Interface::userID();
    offer->useridOffering = record.buyer;
    offer->nameOffering = runtime::make<Player>(record.buyer, record.name)->getName();
    offer->ccoinOffer = record.coins;
    for (const OfferedThing& one : record.things) {
        const int owner = one.fAsked ? offer->useridSelling : offer->useridOffering;
        (one.fAsked ? offer->selling : offer->offering).push_back({owner, one.itemid, one.rank});
    }
    return offer;
}

OfferTrade Tradeoffer::createOfferTradeMessage() const {
    return {
        .userid = useridOffering, .otherid = useridSelling, .coins = ccoinOffer, .asked = selling, .given = offering};
}

TradeItems Tradeoffer::createAcceptTradeOfferMessage(bool fAccept) const {
    return {.id = offerid,
            .userid = useridOffering,
            .fAction = fAccept,
            .coins = ccoinOffer,
            .asked = selling,
            .given = offering};
}

}  // namespace zantalia
