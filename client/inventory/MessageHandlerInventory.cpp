#include "client/inventory/MessageHandlerInventory.h"

#include "client/avatar/OutfitMessages.h"
#include "client/inventory/InventoryEvents.h"
#include "client/model/CacheInventory.h"
#include "client/model/ItemEvents.h"
#include "client/model/Pcache.h"
#include "client/model/PrizeMessages.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/shell/ServerNews.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

static void onThingsChanged(Shell&, const MessageBody&) { CacheInventory::changed().notifyObservers(); }
static const ServerNews::Entry kThingsChanged[] = {
    {MsgTag::kTagMessageBuyItems, &onThingsChanged},   {MsgTag::kTagMessageBuyMarketItem, &onThingsChanged},
    {MsgTag::kTagMessageSellItems, &onThingsChanged},  {MsgTag::kTagMessageSellMarketItem, &onThingsChanged},
    {MsgTag::kTagMessageTradeItems, &onThingsChanged}, {MsgTag::kTagMessageUseItem, &onThingsChanged}};

using namespace runtime;

MessageHandlerInventory::MessageHandlerInventory(Kinventory, Ref<Player> player, Callback<void()> onSetDirty)
    : player_(std::move(player)), setDirty_(std::move(onSetDirty)) {
    joinLine();
    ClientSocket::addLostListener({this, [this](const std::string& connectionType) {
                                       if (connectionType == ClientSocket::kTypeInfo) onLost();
                                   }});
}

// --- what it sends ---

bool MessageHandlerInventory::sellItem(const Item& item) {
    const UseThings sale{1, 0, {{item.getItemID(), item.getRank()}}};
    const bool fSent = send(MsgTag::kTagMessageSellItems, sale);
    unanswered_ += fSent;
    return fSent;
}

bool MessageHandlerInventory::useItem(const Item& item, int userid) {
    const UseThings use{1, userid, {{item.getItemID(), item.getRank()}}};
    if (!send(MsgTag::kTagMessageUseItem, use)) return false;
    using_ = WaitBox::open();  // what comes out of it is shown here
    ++unanswered_;
    return true;
}

void MessageHandlerInventory::updateClothes(int userid, const ItemList& items, bool fRequestChangedClothesResponse) {
    UpdateClothes update{fRequestChangedClothesResponse, userid, {}};
    for (const Ref<Item>& item : items.items()) {
        if (!item->hasStatusChanged() || item->isSkin()) continue;
        update.items.push_back(
            {item->getRank(), item->getItemID(), item->getStatus(), item->getA(), item->getB(), item->getC()});
    }
    if (!update.items.empty()) keep(MsgTag::kTagMessageUpdateClothes, update);
}

bool MessageHandlerInventory::cancelMarket(const Ref<Item>& item) {
    itemCancelling_ = item;
    return send(MsgTag::kTagMessageCancelSaleMarketItem, CancelSaleMarketItem(item->getItemID(), item->getRank()));
}

void MessageHandlerInventory::saveDefaultOutfit() { keep(MsgTag::kTagMessageSaveDefaultOutfit); }

// --- what it hears ---

bool MessageHandlerInventory::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageUpdateClothes) {
        dispatchEvent(EventInvcapChanged(readRecord<InvcapReply>(message).invcap));
    } else if (kind == MsgTag::kTagMessageLevelUp) {
        player_->level = std::uint32_t(readRecord<LevelUp>(message).level);
    } else if (kind == MsgTag::kTagMessageBuyItems) {
        if (readRecord<StatusReply>(message).kserror.fSuccess()) setDirty_();
    } else if (kind == MsgTag::kTagMessageSpin) {
        const auto spin = readRecord<Spin>(message);
        if (spin.userid == player_->getUserID() && !spin.fRefused && spin.won) setDirty_();
    } else if (kind == MsgTag::kTagMessageOpenPrizeBubble) {
        setDirty_();
    } else if (kind == MsgTag::kTagMessageQuestEvent) {
        if (readRecord<QuestNews>(message).action == QuestAction::kCompleted) setDirty_();
    } else if (kind == MsgTag::kTagMessageCancelSaleMarketItem) {
        receivedCancelMarket(message);
    } else if (kind == MsgTag::kTagMessageItemNotification) {
        endUse();
        dispatchEvent(EventReceivedItemNotification(message.getBody()));
    } else if (kind == MsgTag::kTagMessageUseItem || kind == MsgTag::kTagMessageSellItems) {
        if (kind == MsgTag::kTagMessageUseItem) endUse();
        receivedOutcome(message);
    } else {
        return false;
    }
    return true;
}

// In this answer true is success.
void MessageHandlerInventory::receivedCancelMarket(const Message& message) {
    if (const Ref<Item> item = std::exchange(itemCancelling_, nullptr)) {
        dispatchEvent(EventCancelMarket(item, true, readRecord<SaleCancelled>(message).fDone));
    }
}

void MessageHandlerInventory::endUse() {
    if (using_) std::exchange(using_, nullptr)->end(WaitBox::End::Answered);
}

// The thing has left the list already, and its coins are in the purse: what was refused comes back.
void MessageHandlerInventory::receivedOutcome(const Message& message) {
    const bool fMine = unanswered_ > 0;
    unanswered_ -= fMine;
    const Kserror kserror = readRecord<StatusReply>(message).kserror;
    if (kserror.fSuccess()) return;
    lookAnew();
    if (!fMine) return;
    const char* why =
        kserror == Kserror::Missing ? "inventory.sell.refused.gone"
        : kserror == Kserror::InsufficientPrivilege
            ? "profile.error.insufficient_privilege.message"
            : "inventory.refused";
    inform(LS("store.market.buy_error.title"), LS(why));
}

// Nobody knows what the world has heard. What was sold shows in the purse.
void MessageHandlerInventory::onLost() {
    if (std::exchange(unanswered_, 0) > 0) return lookAnew();
    setDirty_();
}

void MessageHandlerInventory::lookAnew() {
    setDirty_();
    Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true);
    dispatchEvent(Event(REFUSED));
}

}  // namespace zantalia
