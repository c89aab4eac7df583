#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "runtime/Callback.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class Item;
class Player;

// A window over the room that sells a few things. client/shopping opens it.
struct SmallShop {
    std::string type;             // "quick", "key": these items; "gift", "condogift", "gardengift": presents
    runtime::Ref<Player> player;  // who gets them
    std::vector<int> itemIDs = {};
    runtime::Callback<void(const runtime::Ref<Item>& item)> onBuy = nullptr;  // hears of each thing that was bought
    FString title = {};

    // None when there is no such shop.
    static inline runtime::Ref<runtime::DisplayObject> (*open)(const SmallShop& shop) = nullptr;
};

}  // namespace zantalia
