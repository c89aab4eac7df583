#include "client/inventory/Kitemsort.h"

#include <cmath>

#include "client/core/text/Utf.h"

namespace zantalia {

// What he has got from others keeps its rank, but is new to him.
static double since(const Item& item) { return std::isfinite(item.getAdded()) ? item.getAdded() : 0; }

constinit const Kitemsort Kitemsort::RankNewestFirst("store.sort_option.newest", [](const Item& a, const Item& b) {
    return since(a) > since(b);
});
constinit const Kitemsort Kitemsort::LevelHighToLow("store.sort_option.level", [](const Item& a, const Item& b) {
    return a.getMinimumLevel() > b.getMinimumLevel();
});
constinit const Kitemsort Kitemsort::Name("store.sort_option.name", [](const Item& a, const Item& b) {
    return lowerCase(a.getName()) < lowerCase(b.getName());
});
constinit const Kitemsort Kitemsort::PriceSellbackHighToLow(
    "store.sort_option.price",
    [](const Item& a, const Item& b) { return a.getSellPriceCoins() > b.getSellPriceCoins(); }, Kprice::Sellback);

const std::array<const Kitemsort*, 4>& Kitemsort::all() {
    static const std::array orders = {&RankNewestFirst, &LevelHighToLow, &Name, &PriceSellbackHighToLow};
    return orders;
}

void Kitemsort::sortItems(Item::List& rgitem) const {
    std::ranges::stable_sort(rgitem, [this](const Ref<Item>& a, const Ref<Item>& b) {
        if (before_(*a, *b)) return true;
        return !before_(*b, *a) && a->getRank() > b->getRank();
    });
}

}  // namespace zantalia
