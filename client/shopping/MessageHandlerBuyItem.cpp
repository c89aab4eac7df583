#include "client/shopping/MessageHandlerBuyItem.h"

#include <algorithm>

#include "client/model/ItemEvents.h"
#include "client/model/Mys.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

MessageHandlerBuyItem::MessageHandlerBuyItem() {
    joinLine();
    ClientSocket::addLostListener({this, &MessageHandlerBuyItem::onLost});
}

bool MessageHandlerBuyItem::buyItemsFromStore(KshoppingMethod kshoppingmethod, const Item::List& rgitem,
                                              int useridGiftedTo, const WonJackpot& jackpot) {
    const Player* me = Pcache::playerMe();
    BuyItems wish{
        .source = MsgSource::kSourceDialogBuyItem,
        .method = kshoppingmethod,
        .fSpecial = kshoppingmethod == KshoppingMethod::MysteryMart || kshoppingmethod == KshoppingMethod::BuyCritters,
        .receiver = useridGiftedTo,
        .seed = me ? me->getSeedItem() : 0};
    const bool fPresent =
        useridGiftedTo &&
        (kshoppingmethod == KshoppingMethod::Gift || kshoppingmethod == KshoppingMethod::WishlistGift);
    for (const Ref<Item>& item : rgitem) {
        wish.items.push_back({item->getItemID()});
        if (!fPresent || item->isFurniture() || item->getCategory() == "g") continue;
        wish.items.push_back({.itemid = Item::itemidDummyGift, .wrapped = item->getItemID()});
    }
    if (jackpot.id != Long() && jackpot.winner > 0) wish.jackpot = jackpot;
    return send(MsgTag::kTagMessageBuyItems, wish);
}

bool MessageHandlerBuyItem::buyItemsFromPlatinum(const Item& item, const MysPlatinum& offer) {
    return send(MsgTag::kTagMessagePlatinumStoreBuy,
                PlatinumStoreBuy(MsgSource::kSourceDialogBuyItem, offer.rowid, item.getItemID(), offer.gemsBuyPrice));
}

bool MessageHandlerBuyItem::buyTotemFromStore(const Item& charm) {
    constexpr int kFromStore = 2;
    return send(MsgTag::kTagMessageBuyCharm,
                BuyCharm(kFromStore, charm.getItemID(), charm.getBuyPriceGems(), MsgSource::kSourceDialogBuyItem));
}

bool MessageHandlerBuyItem::buyItemFromMarket(const Item& item, int useridSelling) {
    return send(MsgTag::kTagMessageBuyMarketItem,
                BuyMarketItem(useridSelling, item.getItemID(), item.getRank(),
                              item.marketpost ? item.marketpost->ccoinAskingPrice : item.getBuyPriceCoins(), 1,
                              MsgSource::kSourceDialogBuyItem));
}

bool MessageHandlerBuyItem::receivedMessage(Message& message) {
    const MsgTag kinds[] = {MsgTag::kTagMessageBuyItems, MsgTag::kTagMessageBuyMarketItem,
                            MsgTag::kTagMessagePlatinumStoreBuy, MsgTag::kTagMessageBuyCharm};
    if (std::ranges::find(kinds, message.getTag()) == std::end(kinds)) return false;
    if (readRecord<SentFrom>(message).source == MsgSource::kSourceDialogBuyItem) {
        dispatchEvent(EventBuyItems(message.getBody()));
    }
    return true;
}

void MessageHandlerBuyItem::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) dispatchEvent(runtime::Event("lost"));
}

void MessageHandlerBuyItem::term() { close(); }

MessageHandlerDialogBuyItems::MessageHandlerDialogBuyItems() { joinLine(); }

void MessageHandlerDialogBuyItems::requestRelatedItems(int itemid) {
    ask(MsgTag::kTagMessageItemVariations, AboutItem(itemid));
}

bool MessageHandlerDialogBuyItems::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageItemVariations) return false;
    auto related = readRecord<ItemVariationsReply>(message);
    dispatchEvent(EventReceivedRelatedItems(related.itemid, std::move(related.others)));
    return true;
}

void MessageHandlerDialogBuyItems::term() { close(); }

}  // namespace zantalia
