#pragma once
#include <array>

#include "client/core/localization/LString.h"
#include "client/model/Item.h"

namespace zantalia {

// Orders of an inventory. What is equal stands with the newest first.
class Kitemsort {
public:
    static const Kitemsort RankNewestFirst, LevelHighToLow, Name, PriceSellbackHighToLow;
    static const std::array<const Kitemsort*, 4>& all();

    FString stLabelShort() const { return LS(key_); }
    void sortItems(Item::List& rgitem) const;

    const std::optional<Kprice> kpriceSortingOn;  // only for lists that show it

    using Before = bool (*)(const Item& a, const Item& b);
    constexpr Kitemsort(const char* key, Before before, std::optional<Kprice> kprice = std::nullopt)
        : kpriceSortingOn(kprice), key_(key), before_(before) {}
    Kitemsort(const Kitemsort&) = delete;

private:
    const char* key_;
    Before before_;
};

}  // namespace zantalia
