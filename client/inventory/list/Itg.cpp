#include "client/inventory/list/Itg.h"

#include <map>
#include <tuple>

#include "client/core/text/HelperString.h"
#include "client/model/Ksaletype.h"

namespace zantalia {

using runtime::make;

using Key = std::tuple<int, std::string, int, const void*>;

// An item without a posting counts as the store's own.
static Key keyOf(const Item& item, bool fForMarket) {
    if (fForMarket) return {item.itemID_, "", 0, item.marketpost ? item.marketpost->ksaletype : nullptr};
    return {item.designerID_, HelperString::trim(item.getName()), item.durationInSeconds_, nullptr};
}

static void sortList(std::optional<Item::List>& list, int Item::* field) {
    if (list) std::ranges::stable_sort(*list, {}, [field](const Ref<Item>& item) { return (*item).*field; });
}

Itg::List Itg::rgitgBuild(const Item::List& rgitem, bool fForMarket, bool fCombineItems) {
    List groups;
    std::map<Key, Itg*> byKey;
    for (const Ref<Item>& item : rgitem) {
        Itg*& group = byKey[fCombineItems ? keyOf(*item, fForMarket) : Key(int(groups.size()), "", 0, nullptr)];
        if (!group) group = groups.emplace_back(make<Itg>()).get();
        group->addItem(item);
    }
    for (const Ref<Itg>& group : groups) {
        sortList(group->rgitemCoin, fForMarket ? &Item::buyPriceCoins_ : &Item::itemID_);
        sortList(group->rgitemGem, fForMarket ? &Item::buyPriceGems_ : &Item::itemID_);
    }
    return groups;
}

void Itg::add(std::optional<Item::List>& list, const Ref<Item>& item) {
    if (!list) list.emplace();
    list->push_back(item);
}

Ref<Item> Itg::itemHead() const {
    const auto& list = rgitemCoin ? rgitemCoin : rgitemGem;
    return list && !list->empty() ? list->front() : nullptr;
}

Item::List Itg::rgitemConcatAll() const {
    Item::List all = rgitemCoin.value_or(Item::List{});
    if (rgitemGem) all.insert(all.end(), rgitemGem->begin(), rgitemGem->end());
    return all;
}

void Itg::removeItem(const Item& item) {
    for (auto* list : {&rgitemCoin, &rgitemGem}) {
        if (*list) std::erase_if(**list, [&](const Ref<Item>& other) { return other.get() == &item; });
    }
}

Ref<Itg> Itg::buildItgFiltered(const Test& passes) const {
    auto filtered = make<Itg>();
    for (const Ref<Item>& item : rgitemConcatAll()) {
        if (passes(*item)) filtered->addItem(item);
    }
    return filtered->fEmpty() ? nullptr : filtered;
}

}  // namespace zantalia
