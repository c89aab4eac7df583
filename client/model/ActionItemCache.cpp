#include "client/model/ActionItemCache.h"

#include "client/core/PlayerReset.h"

namespace zantalia {

namespace {

std::vector<Ref<ActionItem>>& actionItems() {
    static auto& items = *new std::vector<Ref<ActionItem>>;
    return items;
}

const PlayerReset::Entry kForgetActionItems(&ActionItemCache::clearCache);

}  // namespace

void ActionItemCache::addItemsToCache(const Item::List& items, int count) {
    for (const Ref<Item>& item : items) {
        if (!getCachedItem(item->getItemID())) actionItems().push_back(runtime::make<ActionItem>(item));
        if (count > 0) getCachedItem(item->getItemID())->setCount(count);
    }
}

void ActionItemCache::addActionItemToCache(Ref<ActionItem> actionitem) {
    if (!getCachedItem(actionitem->getItemID())) actionItems().push_back(std::move(actionitem));
}

ActionItem* ActionItemCache::getCachedItem(int itemid) {
    for (const Ref<ActionItem>& one : actionItems()) {
        if (one->getItemID() == itemid) return one.get();
    }
    return nullptr;
}

void ActionItemCache::removeItemFromCache(int itemid) {
    std::erase_if(actionItems(), [&](const Ref<ActionItem>& one) { return one->getItemID() == itemid; });
}

void ActionItemCache::clearCache() { actionItems().clear(); }

const std::vector<Ref<ActionItem>>& ActionItemCache::cachedItems() { return actionItems(); }

}  // namespace zantalia
