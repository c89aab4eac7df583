#include "client/model/Tradeoffer.h"

#include "client/boot/Interface.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

std::vector<Tradeoffer::Thing> thingsOf(const Item::List& items) {
    std::vector<Tradeoffer::Thing> things;
    for (const Ref<Item>& item : items) things.push_back({item->getItemID(), item->getRank()});
    return things;
}

}  // namespace

Ref<Tradeoffer> Tradeoffer::fromItems(std::int32_t useridSelling, const Item::List& rgitemSelling,
                                      std::int32_t ccoinOffer, std::int32_t useridOffering, std::string nameOffering,
                                      const Item::List& rgitemOffering) {
    auto offer = runtime::make<Tradeoffer>();
    offer->useridSelling = useridSelling;
    offer->rgSelling = thingsOf(rgitemSelling);
    offer->ccoinOffer = ccoinOffer;
    offer->useridOffering = useridOffering;
    offer->nameOffering = std::move(nameOffering);
    offer->rgOffering = thingsOf(rgitemOffering);
    return offer;
}

Ref<Tradeoffer> Tradeoffer::fromMessage(const MessageBody& body) {
    auto offer = runtime::make<Tradeoffer>();
    offer->offerid = body.getLong(Tag::kDBOfferID);
    offer->useridSelling = Interface::userID();
    offer->useridOffering = body.getInteger(Tag::kDBBuyerID);
    offer->nameOffering = body.getString(Tag::kDBName);
    offer->ccoinOffer = body.getInteger(Tag::kDBCoins);
    for (const MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kDBItems) continue;
        auto& side = child->getBoolean(Tag::kDBSeller) ? offer->rgSelling : offer->rgOffering;
        side.push_back({child->getInteger(Tag::kDBItemID), child->getInteger(Tag::kDBRank)});
    }
    return offer;
}

void Tradeoffer::addThings(Message& message) const {
    const auto add = [&](Tag tag, std::int32_t owner, const std::vector<Thing>& things) {
        for (const Thing& thing : things) {
            MessageBody& child = message.createChild(tag);
            child.addInteger(Tag::kTagUser, owner);
            child.addInteger(Tag::kDBItemID, thing.itemid);
            child.addInteger(Tag::kDBRank, thing.rank);
        }
    };
    add(Tag::kDBSell, useridSelling, rgSelling);
    add(Tag::kDBBuy, useridOffering, rgOffering);
}

Ref<Message> Tradeoffer::createOfferTradeMessage() const {
    Ref<Message> message =
        messageWith(MsgTag::kTagMessageOfferTrade, OfferTrade(false, useridOffering, useridSelling, ccoinOffer));
    addThings(*message);
    return message;
}

Ref<Message> Tradeoffer::createAcceptTradeOfferMessage(bool fAccept) const {
    Ref<Message> message =
        messageWith(MsgTag::kTagMessageTradeItems, TradeItems(offerid, useridOffering, fAccept, false, ccoinOffer));
    addThings(*message);
    return message;
}

}  // namespace zantalia
