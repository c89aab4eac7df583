#pragma once
#include <vector>

#include "client/condo/FurnitureItem.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Condo;
class Player;

// The owner placed, took off or sold a piece in his drawer, or offers it on the market.
class EventInventoryItemAction : public runtime::Event {
public:
    static constexpr char PLACE[] = "furniture_inventory_place", REMOVE[] = "furniture_inventory_remove",
                          SELL[] = "furniture_inventory_sell", OFFER[] = "furniture_inventory_offer";

    explicit EventInventoryItemAction(runtime::EventType type, Ref<FurnitureItem> item)
        : Event(type), item(std::move(item)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventInventoryItemAction>(type(), item); }

    const Ref<FurnitureItem> item;  // none: the home doesn't know it
};

// The drawer with all furniture that the owner has, as his home needs it. Whoever builds it enters how one is made;
// until then homes have none.
class CondoDrawer : public runtime::Sprite {
public:
    using Maker = Ref<CondoDrawer> (*)();
    static inline Maker maker = nullptr;

    virtual void setPlayer(Player& owner) = 0;
    virtual void addOutfits(Condo& condo) = 0;
    virtual void setItems(const std::vector<Ref<FurnitureItem>>& items) = 0;
    virtual void setItemStatus(const FurnitureItem& item, const std::string& status) = 0;
    virtual bool isForSale(const FurnitureItem& item) const = 0;
    virtual void updateWearingIndicators() = 0;
    virtual void askAnew() = 0;  // its owner has parted with something elsewhere
    virtual void navigateToNew() = 0;
    virtual void open() = 0;
    virtual void close(bool fAnimate = true) = 0;
    virtual void destroy() = 0;

    // What the player loses with a piece that leaves its room; no words for most.
    runtime::Callback<FString(const FurnitureItem&)> lostWith;
};

}  // namespace zantalia
