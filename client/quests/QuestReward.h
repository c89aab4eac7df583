#pragma once
#include <map>
#include <string>
#include <string_view>

#include "client/quests/QuestMessages.h"
#include "runtime/Ref.h"

namespace zantalia {

class Item;
using runtime::Ref;

// What one reward gives. Rewards of the same item share one.
struct RewardItem : runtime::Shared {
    explicit RewardItem(int itemID, std::string description = {}, std::string category = {}, std::string url = {})
        : itemID(itemID), description(std::move(description)), category(std::move(category)), url(std::move(url)) {}
    RewardItem& fromItem(const Item& item);
    std::string toString() const { return "Reward item " + category + " " + description + " " + url; }

    int itemID;  // 0: no item
    std::string description;
    std::string category;  // an item's own, else "m" coins, "w" Vesk, "xp" experience, "?" who knows
    std::string url;
};

// One of the things that a quest gives. Those with the same id are one choice.
class QuestReward : public runtime::Shared {
public:
    // Throws for an item without an id.
    static Ref<QuestReward> readFromMessage(const QuestRewardRecord& told);
    // Asks for the records of all items that any reward has named so far.
    static void cacheRewardItems();

    int getID() const { return id_; }
    const std::string& getName() const { return reward_; }
    bool hasCount() const;  // whether the number belongs beside it
    std::uint32_t getCount() const { return count_; }
    void setCount(std::uint32_t count) { count_ = count; }
    const std::string& getCategory() const { return item_->category; }
    int getItemID() const { return item_->itemID; }
    const std::string& getURL() const { return item_->url; }
    const std::string& getDescription() const { return item_->description; }
    void setDescription(std::string text) { item_->description = std::move(text); }
    void setItem(const Item& item);
    bool equals(const QuestReward& other) const;
    std::string toString() const { return "[QuestReward " + reward_ + "]"; }

private:
    static inline std::map<int, Ref<RewardItem>> rewardItems_;

    int id_ = 0;
    std::string reward_;  // as the server wrote it: "item(12)", "coins 250"
    Ref<RewardItem> item_;
    std::uint32_t count_ = 1;
};

struct HelperCoinReward {
    // The coins that a leg's script pays at its end: "reward-end coins 50". NaN when they are no number.
    static double parseCoinRewardFromActionField(std::string_view text);
};

}  // namespace zantalia
