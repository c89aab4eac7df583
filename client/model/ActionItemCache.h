#pragma once
#include <vector>

#include "client/model/ActionItem.h"

namespace zantalia {

// What the action bar offers, one entry an item.
class ActionItemCache {
public:
    // A count above 0 sets how many the player has.
    static void addItemsToCache(const Item::List& items, int count = -1);
    static void addActionItemToCache(Ref<ActionItem> actionitem);
    static ActionItem* getCachedItem(int itemid);
    static void removeItemFromCache(int itemid);
    static void clearCache();
    static const std::vector<Ref<ActionItem>>& cachedItems();
};

}  // namespace zantalia
