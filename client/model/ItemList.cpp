#include "client/model/ItemList.h"

#include "client/protocol/sameRecord.h"

namespace zantalia {

namespace {

template <class Fits>
Ref<Item> firstItem(const Item::List& items, Fits fits) {
    const auto found = std::find_if(items.begin(), items.end(), fits);
    return found == items.end() ? nullptr : *found;
}

}  // namespace

void ItemList::removeItem(const Item& item) {
    const auto found = std::find(items_.rbegin(), items_.rend(), &item);
    if (found != items_.rend()) items_.erase(std::next(found).base());
}

Ref<ItemList> ItemList::concatArray(const Item::List& array) const {
    auto list = runtime::make<ItemList>(items_);
    list->items_.insert(list->items_.end(), array.begin(), array.end());
    return list;
}

void ItemList::clear() {
    items_.clear();
    links_.clear();
}

Ref<Item> ItemList::getLink(const runtime::DisplayObject& pane) const {
    const auto found = links_.find(&pane);
    return found == links_.end() ? nullptr : found->second;
}

Ref<Item> ItemList::findItemForURL(std::string_view url) const {
    return firstItem(items_, [&](const Ref<Item>& one) { return one->getBaseURL() == url; });
}

Ref<Item> ItemList::findItem(const Item& item, bool ignoreRank) const {
    return firstItem(items_, [&](const Ref<Item>& one) {
        return one->equals(item) && one->getBaseURL() == item.getBaseURL() &&
               (ignoreRank || one->getRank() == item.getRank());
    });
}

int ItemList::getValueOfItems(std::uint32_t bodyType) const {
    constexpr std::uint32_t kWomen = 1;
    const std::uint32_t others = bodyType == kWomen ? ~kWomen : kWomen;
    int value = 0;
    for (const Ref<Item>& item : items_) {
        const bool fLost = item->canWear(bodyType) && !item->canWear(others) && !item->isInMarket();
        if (fLost && item->isForSale() && item->getHowAcquired() != Item::kAcquiredStarter) {
            value += item->getSellPriceCoins();
        }
    }
    return value;
}

int ItemList::findFirstIndexById(const Item::List& items, int itemid) {
    const auto found =
        std::find_if(items.begin(), items.end(), [&](const Ref<Item>& one) { return one->getItemID() == itemid; });
    return found == items.end() ? -1 : int(found - items.begin());
}

Ref<Item> ItemList::findByRank(const Item::List& rgitem, int rank) {
    return firstItem(rgitem, [&](const Ref<Item>& one) { return one->getRank() == rank; });
}

int ItemList::countByItemId2(const Item::List& rgitem, int itemid) {
    return int(
        std::count_if(rgitem.begin(), rgitem.end(), [&](const Ref<Item>& one) { return one->getItemID() == itemid; }));
}

std::vector<int> ItemList::toItemidArray(const Item::List& rgitem) {
    std::vector<int> ids;
    for (const Ref<Item>& item : rgitem) ids.push_back(item->getItemID());
    return ids;
}

std::map<int, Ref<Item>> ItemList::buildMpItemid_Item(const Item::List& rgitem) {
    std::map<int, Ref<Item>> map;
    for (const Ref<Item>& item : rgitem) map[item->getItemID()] = item;
    return map;
}

bool ItemList::fSame(const Item::List& one, const Item::List& other) {
    return std::ranges::equal(
        one, other, [](const Ref<Item>& a, const Ref<Item>& b) { return sameRecord<ItemRecord>(*a, *b); });
}

Item::List ItemList::deepClone(const Item::List& rgitem) {
    Item::List copies;
    for (const Ref<Item>& item : rgitem) copies.push_back(item->clone());
    return copies;
}

}  // namespace zantalia
