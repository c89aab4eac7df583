#pragma once
#include "client/model/Item.h"

namespace zantalia {

// The looks of one thing that an entry offers. Its twin is the same look for the other currency, at the same place.
struct ItemLooks {
    Item::List rgitem;
    Item::List rgitemTwin = {};  // empty without twins

    Ref<Item> itemTwin(const Item& item) const;
    Ref<Item> itemCoin(const Ref<Item>& item) const;  // that look for coins, or none
    Ref<Item> itemGem(const Ref<Item>& item) const;
    Ref<Item> itemWorn() const;  // the first one, or none
    bool fHolds(const Item& item) const;
};

}  // namespace zantalia
