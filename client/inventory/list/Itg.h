#pragma once
#include <functional>

#include "client/model/Item.h"

namespace zantalia {

// What one entry of an item list shows: the variants of one design, or in the marketplace all offers of one thing.
// The coin item and the gem item at the same place are twins: one variant, sold for either.
class Itg : public runtime::Shared {
public:
    using List = std::vector<Ref<Itg>>;
    using Test = std::function<bool(const Item&)>;

    static List rgitgBuild(const Item::List& rgitem, bool fForMarket = false, bool fCombineItems = true);

    Ref<Item> itemHead() const;
    Item::List rgitemConcatAll() const;
    void addItemCoin(const Ref<Item>& item) { add(rgitemCoin, item); }
    void addItemGem(const Ref<Item>& item) { add(rgitemGem, item); }
    void addItem(const Ref<Item>& item) { add(item->isGems() ? rgitemGem : rgitemCoin, item); }
    void removeItem(const Item& item);
    bool fEmpty() const { return (!rgitemCoin || rgitemCoin->empty()) && (!rgitemGem || rgitemGem->empty()); }
    Ref<Itg> buildItgFiltered(const Test& passes) const;  // none when no item passes

    std::optional<Item::List> rgitemCoin, rgitemGem;  // none until their first item

private:
    static void add(std::optional<Item::List>& list, const Ref<Item>& item);
};

}  // namespace zantalia
