#include "client/inventory/list/ItemLooks.h"

namespace zantalia {

static bool fIn(const Item::List& list, const Item& item) {
    return std::ranges::any_of(list, [&](const Ref<Item>& one) { return one.get() == &item; });
}

Ref<Item> ItemLooks::itemTwin(const Item& item) const {
    for (std::size_t i = 0; i < std::min(rgitem.size(), rgitemTwin.size()); ++i) {
        if (rgitem[i].get() == &item) return rgitemTwin[i];
    }
    return nullptr;
}

Ref<Item> ItemLooks::itemCoin(const Ref<Item>& item) const {
    if (item->getBuyPriceCoins() > 0) return item;
    const Ref<Item> twin = itemTwin(*item);
    return twin && twin->getBuyPriceCoins() > 0 ? twin : nullptr;
}

Ref<Item> ItemLooks::itemGem(const Ref<Item>& item) const { return item->isGems() ? item : itemTwin(*item); }

Ref<Item> ItemLooks::itemWorn() const {
    const auto worn = std::ranges::find_if(rgitem, [](const Ref<Item>& item) { return item->isWorn(); });
    return worn == rgitem.end() ? nullptr : *worn;
}

bool ItemLooks::fHolds(const Item& item) const { return fIn(rgitem, item) || fIn(rgitemTwin, item); }

}  // namespace zantalia
