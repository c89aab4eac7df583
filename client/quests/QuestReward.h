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

    int getID() const { return m_id; }
    const std::string& getName() const { return m_reward; }
    bool hasCount() const;  // whether the number belongs beside it
    std::uint32_t getCount() const { return m_count; }
    void setCount(std::uint32_t count) { m_count = count; }
    const std::string& getCategory() const { return m_item->category; }
    int getItemID() const { return m_item->itemID; }
    const std::string& getURL() const { return m_item->url; }
    const std::string& getDescription() const { return m_item->description; }
    void setDescription(std::string text) { m_item->description = std::move(text); }
    void setItem(const Item& item);
    bool equals(const QuestReward& other) const;
    std::string toString() const { return "[QuestReward " + m_reward + "]"; }

private:
    static inline std::map<int, Ref<RewardItem>> m_rewardItems;

    int m_id = 0;
    std::string m_reward;  // as the server wrote it: "item(12)", "coins 250"
    Ref<RewardItem> m_item;
    std::uint32_t m_count = 1;
};

struct HelperCoinReward {
    // The coins that a leg's script pays at its end: "reward-end coins 50". NaN when they are no number.
    static double parseCoinRewardFromActionField(std::string_view text);
};

}  // namespace zantalia
