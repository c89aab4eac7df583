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
    static constexpr std::int32_t kMiniQuestItem = 10000001, kCrewLogoEmoticon = 10000002;
    static constexpr std::int32_t kThrowItemsHalloween = 2026499;  // never for sale
    static const Ids kThrowItemsWinter, kItemsEarned, kEmoticonItemIDs, kMaleMoveItemIDs, kFemaleMoveItemIDs;
    static Ids kThrowItemIDs;  // those of the world, which its screen knows

    // `buyQuantity` is what one purchase brings: by default one move, or a few of anything else.
    explicit ActionItem(Ref<Item> item, std::int32_t buyQuantity = -1);

    static bool isThrowItem(const Item& item);
    // Whether the action bar lists it at all.
    static bool shouldDisplay(const ActionItem& item);

    const Ref<Item>& getItem() const { return item_; }
    std::int32_t getItemID() const { return item_->getItemID(); }
    std::int32_t getCount() const;  // an earned one is kept back
    void setCount(std::int32_t count) { count_ = count; }
    std::int32_t add(std::int32_t count) { return count_ += count; }
    std::int32_t getBuyQuantity() const { return buyQuantity_; }
    std::int32_t getBuyPriceCoins() const { return item_->getBuyPriceCoins(); }
    std::int32_t getBuyPriceGems() const { return item_->getBuyPriceGems(); }
    const std::string& getURL() const { return item_->getBaseURL(); }
    bool isMove() const { return item_->getCategory() == Item::kCategoryAnimation; }
    bool isEmote() const;
    bool isThrowable() const { return isThrowItem(*item_); }
    bool isBuyable() const;
    bool hasFiniteQuantity() const { return !isMove() && buyQuantity_ != 0; }

private:
    Ref<Item> item_;
    std::int32_t count_ = 0;
    std::int32_t buyQuantity_;
};

}  // namespace zantalia
