#pragma once
#include <vector>

#include "client/model/Item.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Event.h"

namespace zantalia {

class Kpopnotify;
class Player;

// The reply to a purchase.
class EventBuyItems : public runtime::Event, public PurchaseReply {
public:
    static constexpr const char* BUY_COMPLETE = "buyComplete";
    explicit EventBuyItems(const MessageBody& body)
        : Event(BUY_COMPLETE), PurchaseReply(readRecord<PurchaseReply>(body)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventBuyItems>(*this); }
};

// Something the player used gave him items.
class EventReceivedItemNotification : public runtime::Event {
public:
    static constexpr const char* RECEIVED_ITEM_NOTIFICATION = "received_item_notification";
    enum Kind {
        KtypeMysteryBoxOpened = 1,
        KtypeSetBoxOpened,
        KtypeOutfitSetBoxOpened,
        KtypeTemplateUsed,
        KtypeRoomGiftOpened
    };
    using Numbers = std::vector<int>;

    // A given status replaces the body's own.
    explicit EventReceivedItemNotification(const MessageBody& body, std::optional<Kserror> kserrorOverride = {});
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedItemNotification>(*this); }

    // Each as often as its count says.
    static Numbers expandArray(const Numbers& values, const Numbers& counts);
    Numbers getExpandedItemids() const { return expandArray(rgitemid, rgcitem); }
    Numbers getExpandedRanks() const { return expandArray(rgrank, rgcitem); }

    Kserror kserror;
    int ktype;
    Numbers rgitemid, rgrank, rgcitem;
};

class EventReceivedItemInfo : public runtime::Event {
public:
    static constexpr const char* RECEIVED_ITEM_INFO = "received_item_info";
    explicit EventReceivedItemInfo(Item::List items, int source = 0)
        : Event(RECEIVED_ITEM_INFO), rgitem(std::move(items)), ksource(source) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedItemInfo>(*this); }

    Item::List rgitem;
    int ksource;
};

class EventReceivedPlayerInfo : public runtime::Event {
public:
    static constexpr const char* RECEIVED_PLAYER_INFO = "received_player_info";
    EventReceivedPlayerInfo(std::vector<Ref<Player>> players, bool fOwn, int source = 0)
        : Event(RECEIVED_PLAYER_INFO), rgplayer(std::move(players)), fMe(fOwn), ksource(source) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedPlayerInfo>(*this); }

    std::vector<Ref<Player>> rgplayer;
    bool fMe;
    int ksource;
};

class EventReceivedRelatedItems : public runtime::Event {
public:
    static constexpr const char* RECEIVED_RELATED_ITEMS = "received_related_items";
    EventReceivedRelatedItems(int item, std::vector<int> related)
        : Event(RECEIVED_RELATED_ITEMS), itemid(item), rgitemid(std::move(related)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventReceivedRelatedItems>(*this); }

    int itemid;
    std::vector<int> rgitemid;
};

// A kind of pop-up notification was switched on or off.
class EventPopnotify : public runtime::Event {
public:
    static constexpr const char* TYPE = "pop_notify";
    explicit EventPopnotify(const Kpopnotify& kind) : Event(TYPE), kpopnotify(&kind) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventPopnotify>(*this); }

    const Kpopnotify* kpopnotify;
};

}  // namespace zantalia
