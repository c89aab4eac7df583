#pragma once
#include "client/inventory/list/ItemListEvents.h"
#include "client/model/ItemRecord.h"
#include "client/model/Ksaletype.h"

namespace zantalia {

// How much the player holds, and may hold, has changed.
class EventInvcapChanged : public ItemListEvent<EventInvcapChanged> {
public:
    static constexpr char INVCAP_CHANGED[] = "event_invcap_changed";
    explicit EventInvcapChanged(const Invcap& counts) : ItemListEvent(INVCAP_CHANGED), invcap(counts) {}
    Invcap invcap;
};

// A sale was made, or an offer.
class EventItemSold : public ItemListEvent<EventItemSold> {
public:
    static constexpr char EVENT[] = "event_item_sell";
    EventItemSold(const Ksaletype& type, Ref<Item> sold, int price, std::string wish = {})
        : ItemListEvent(EVENT),
          ksaletype(&type),
          item(std::move(sold)),
          ccoinPrice(price),
          tradeDescription(std::move(wish)) {}

    const Ksaletype* ksaletype;
    Ref<Item> item;
    int ccoinPrice;
    std::string tradeDescription;
    bool fWorn = false;  // until then
};

// An item has left the inventory.
class EventDeleteItem : public OneItemEvent<EventDeleteItem> {
public:
    static constexpr char EVENT[] = "event_delete_item";
    using OneItemEvent::OneItemEvent;
};

class EventItemReplaced : public ItemListEvent<EventItemReplaced> {
public:
    static constexpr char EVENT[] = "event_item_replaced";
    EventItemReplaced(Ref<Item> old, Ref<Item> fresh)
        : ItemListEvent(EVENT), itemToReplace(std::move(old)), itemReplaceWith(std::move(fresh)) {}
    Ref<Item> itemToReplace, itemReplaceWith;
};

}  // namespace zantalia
