#pragma once
#include "client/model/Item.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class SpriteItem;

// An event that copies all its fields.
template <class E>
class ItemListEvent : public runtime::Event {
public:
    using Event::Event;
    std::unique_ptr<Event> clone() const override { return std::make_unique<E>(static_cast<const E&>(*this)); }
};

// About one item, and nothing else.
template <class E>
class OneItemEvent : public ItemListEvent<E> {
public:
    explicit OneItemEvent(Ref<Item> about) : ItemListEvent<E>(E::EVENT), item(std::move(about)) {}
    Ref<Item> item;
};

class EventAddToCart : public ItemListEvent<EventAddToCart> {
public:
    static constexpr char EVENT[] = "add_to_cart";
    EventAddToCart(Ref<Item> bought, Ref<runtime::DisplayObject> cell, bool fForCoins, bool fShown = false)
        : ItemListEvent(EVENT),
          item(std::move(bought)),
          dobItemToAnimate(std::move(cell)),
          fCoin(fForCoins),
          fShowcase(fShown) {}

    Ref<Item> item;  // in the marketplace the offer
    Ref<runtime::DisplayObject> dobItemToAnimate;
    bool fCoin;  // or for gems
    bool fShowcase;
};

class EventTryOnTakeOff : public ItemListEvent<EventTryOnTakeOff> {
public:
    static constexpr char EVENT[] = "try_on_take_off";
    EventTryOnTakeOff(Ref<Item> about, Ref<Item> twin, bool fOn)
        : ItemListEvent(EVENT), item(std::move(about)), itemTwin(std::move(twin)), fTryOn(fOn) {}

    Ref<Item> item, itemTwin;  // the second may be none
    bool fTryOn;
};

class EventItemExecute : public OneItemEvent<EventItemExecute> {
public:
    static constexpr char EVENT[] = "item_excute";
    using OneItemEvent::OneItemEvent;
};

class EventItemDoEvolve : public OneItemEvent<EventItemDoEvolve> {
public:
    static constexpr char EVENT[] = "item_evolve";
    using OneItemEvent::OneItemEvent;
};

class EventItemSell : public OneItemEvent<EventItemSell> {
public:
    static constexpr char EVENT[] = "item_sell";
    using OneItemEvent::OneItemEvent;
};

// Another look was chosen in an expander.
class EventItemColorVariationClick : public OneItemEvent<EventItemColorVariationClick> {
public:
    static constexpr char EVENT[] = "event_sub_item_click";
    using OneItemEvent::OneItemEvent;
};

// One of several offers was chosen in an expander.
class EventBuyMarketClick : public OneItemEvent<EventBuyMarketClick> {
public:
    static constexpr char EVENT[] = "buy_market_click";
    using OneItemEvent::OneItemEvent;
};

// The wish to take an item off the marketplace, or the server's answer to it.
class EventCancelMarket : public ItemListEvent<EventCancelMarket> {
public:
    static constexpr char CANCEL[] = "item_cancel_market", RESPONSE[] = "item_cancel_market_response";
    explicit EventCancelMarket(Ref<Item> about, bool fResponse = false, bool fTaken = false)
        : ItemListEvent(fResponse ? RESPONSE : CANCEL), item(std::move(about)), fSuccess(fTaken) {}

    Ref<Item> item;
    bool fSuccess;
};

class EventItemDrag : public ItemListEvent<EventItemDrag> {
public:
    static constexpr char EVENT[] = "item_drag";
    explicit EventItemDrag(Ref<runtime::DisplayObject> cell) : ItemListEvent(EVENT), dobItem(std::move(cell)) {}
    Ref<runtime::DisplayObject> dobItem;
};

class EventItemDrop : public ItemListEvent<EventItemDrop> {
public:
    static constexpr char EVENT[] = "item_drop";
    explicit EventItemDrop(Ref<runtime::DisplayObject> cell) : ItemListEvent(EVENT), dobItem(std::move(cell)) {}
    Ref<runtime::DisplayObject> dobItem;
};

}  // namespace zantalia
