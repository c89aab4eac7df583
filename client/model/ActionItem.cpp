#include "client/model/ActionItem.h"

#include <algorithm>

#include "client/model/GoldenKey.h"
#include "client/model/ShopMessages.h"

namespace zantalia {

namespace {

// Runs of numbers, both ends included.
ActionItem::Ids idsOf(std::initializer_list<std::pair<int, int>> runs) {
    ActionItem::Ids ids;
    for (const auto& [first, last] : runs) {
        for (int id = first; id <= last; ++id) ids.push_back(id);
    }
    return ids;
}

bool isAmong(const ActionItem::Ids& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

}  // namespace

using Ids = ActionItem::Ids;
const Ids ActionItem::kThrowItemsWinter = idsOf({{2027000, 2027003}});
const Ids ActionItem::kItemsEarned = idsOf({{2026501, 2026502}});
const Ids ActionItem::kEmoticonItemIDs = idsOf({{26000, 26012}});
const Ids ActionItem::kMaleMoveItemIDs = idsOf(
    {{2026173, 2026175},
     {2026179, 2026181},
     {2026582, 2026584},
     {2026588, 2026590},
     {2028359, 2028361},
     {2028365, 2028367},
     {2028391, 2028393},
     {2033744, 2033744},
     {2040860, 2040860}});
const Ids ActionItem::kFemaleMoveItemIDs = idsOf(
    {{2026176, 2026178},
     {2026182, 2026184},
     {2026585, 2026587},
     {2026591, 2026593},
     {2028362, 2028364},
     {2028368, 2028370},
     {2028394, 2028396},
     {2033745, 2033745},
     {2040861, 2040861}});
Ids ActionItem::kThrowItemIDs;

ActionItem::ActionItem(Ref<Item> item, int buyQuantity) : item_(std::move(item)), buyQuantity_(buyQuantity) {
    const bool fFree = item_->getBuyPriceCoins() == 0 && item_->getBuyPriceGems() == 0;
    if (fFree) {
        count_ = kUnlimited;
        buyQuantity_ = 0;
    } else if (buyQuantity == -1) {
        buyQuantity_ = isMove() ? 1 : kSoldAtOnce;
    }
}

bool ActionItem::isThrowItem(const Item& item) { return isAmong(kThrowItemIDs, item.getItemID()); }

bool ActionItem::isEmote() const { return getItemID() == kCrewLogoEmoticon || isAmong(kEmoticonItemIDs, getItemID()); }

int ActionItem::getCount() const { return isAmong(kItemsEarned, getItemID()) ? count_ - 1 : count_; }

bool ActionItem::shouldDisplay(const ActionItem& item) {
    if (item.getItemID() == GoldenKey::getInstance().getItemID()) return false;  // it has a tab of its own
    const bool fOnlyOwned = item.item_->subtype_ == "crew" || isAmong(kItemsEarned, item.getItemID());
    return !fOnlyOwned || item.count_ > 0;
}

bool ActionItem::isBuyable() const {
    return item_->isForSale() && (getBuyPriceCoins() > 0 || getBuyPriceGems() > 0) &&
           getItemID() != kThrowItemsHalloween;
}

}  // namespace zantalia
