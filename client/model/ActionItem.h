#pragma once
#include <limits>
#include <vector>

#include "client/model/Item.h"

namespace zantalia {

// A move, emote or throwable as the action bar offers it, with how many the player holds.
class ActionItem : public runtime::Shared {
public:
    using Ids = std::vector<int>;
    static constexpr std::int32_t kUnlimited = std::numeric_limits<std::int32_t>::max();
    // Not the player's own: nobody is told that they were used.
    static constexpr int kMiniQuestItem = 10000001, kCrewLogoEmoticon = 10000002;
    static constexpr int kThrowItemsHalloween = 2026499;  // never for sale
    static constexpr int kFlower = 2026500;               // people ask for one
    static const Ids kThrowItemsWinter, kItemsEarned, kEmoticonItemIDs, kMaleMoveItemIDs, kFemaleMoveItemIDs;
    static Ids kThrowItemIDs;  // those of the world, which its screen knows

    // `buyQuantity` is what one purchase brings: by default one move, or a few of anything else.
    explicit ActionItem(Ref<Item> item, int buyQuantity = -1);

    static bool isThrowItem(const Item& item);
    // Whether the action bar lists it at all.
    static bool shouldDisplay(const ActionItem& item);

    const Ref<Item>& getItem() const { return item_; }
    int getItemID() const { return item_->getItemID(); }
    int getCount() const;  // an earned one is kept back
    void setCount(int count) { count_ = count; }
    int add(int count) { return count_ += count; }
    int getBuyQuantity() const { return buyQuantity_; }
    int getBuyPriceCoins() const { return item_->getBuyPriceCoins(); }
    int getBuyPriceGems() const { return item_->getBuyPriceGems(); }
    const std::string& getURL() const { return item_->getBaseURL(); }
    bool isMove() const { return item_->getCategory() == Item::kCategoryAnimation; }
    bool isEmote() const;
    bool isThrowable() const { return isThrowItem(*item_); }
    bool isBuyable() const;
    bool hasFiniteQuantity() const { return !isMove() && buyQuantity_ != 0; }

private:
    Ref<Item> item_;
    int count_ = 0;
    int buyQuantity_;
};

}  // namespace zantalia
