#pragma once
#include <map>

#include "client/avatar/ClothingItem.h"
#include "client/model/CacheInventory.h"
#include "client/protocol/Message.h"

namespace zantalia {

class ClothingManager;
class Player;
struct ParamsGetItemInfo;

// What somebody tries on in a store, and what he has already. The figure that wears it stands in the store's window or
// in its room.
class Outft : public runtime::Shared {
public:
    using Function = runtime::Callback<void()>;
    using Figure = std::function<ClothingManager*()>;  // none while there is nobody to dress

    Outft(const Player& player, Figure figure) : player_(player), figure_(std::move(figure)) {}

    // --- for a look ---
    void tryOnItem(const Ref<Item>& item, const Function& onFinished);  // called on a later frame
    void removeItem(const Ref<Item>& item);
    void wearOldOutfit();
    void wearOnlyUnderwear(const std::string& type);
    std::vector<Ref<ClothingItem>> getRgciTryingOn() const;
    bool isTryingOn(const Item& item) const;

    // --- for good ---
    // In place of all that he tries on. He has new pictures then.
    void wearBought(const Item::List& items);

    // --- what he owns ---
    // Now, and whenever it has changed.
    void followInventory(Kinventory kinventory, const Function& onReceived);
    void lookAnew(const Function& onSeen);  // he waits for it
    const Item::List& inventory() const { return rgitemInventory_; }
    bool fItemOwnedGet(int itemid) const { return mpitemid_citemInventory_.contains(itemid); }
    void setItemOwned(const Item& item, bool fOwned);
    bool hasSame(const Item& item) const;             // for coins or for gems
    const Invcap& invcap() const { return invcap_; }  // how much room he has

private:
    void wearItem(ClothingManager& clothes, const Ref<Item>& item);
    void requestInventory(const Function& onReceived);
    void takeInventory(const ParamsInventory& inventory);
    void wearSetBox(const Item::List& items);

    const Player& player_;
    const Figure figure_;
    const Ref<CacheInventory> cache_ = runtime::make<CacheInventory>();
    Kinventory kinventory_ = Kinventory::Personal;
    Item::List rgitemInventory_;
    Invcap invcap_;
    std::map<int, int> mpitemid_citemInventory_;
    std::map<int, Item::List> mpitemSetBox_rgitem_;  // by the box's id
};

}  // namespace zantalia
