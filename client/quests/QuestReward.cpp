#include "client/quests/QuestReward.h"

#include <limits>
#include <stdexcept>
#include <vector>

#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/model/Mcache.h"

namespace zantalia {

// At every separator, or at every run of them.
static std::vector<std::string> wordsOfReward(std::string_view text, bool fRuns) {
    const auto isSeparator = [](char c) {
        return std::string_view(" \t\r\n\f\v(),").find(c) != std::string_view::npos;
    };
    std::vector<std::string> words(1);
    bool fBefore = false;
    for (char c : text) {
        const bool fSeparator = isSeparator(c);
        if (!fSeparator) {
            words.back() += c;
        } else if (!fRuns || !fBefore) {
            words.emplace_back();
        }
        fBefore = fSeparator;
    }
    return words;
}

RewardItem& RewardItem::fromItem(const Item& item) {
    itemID = item.getItemID();
    description = item.getName();
    category = item.getCategory();
    url = item.getInventoryImageURL();
    return *this;
}

Ref<QuestReward> QuestReward::readFromMessage(const QuestRewardRecord& told) {
    auto reward = runtime::make<QuestReward>();
    reward->id_ = told.id;
    reward->reward_ = told.reward;
    const std::vector<std::string> words = wordsOfReward(reward->reward_, true);
    const auto countOf = [&] { return words.size() > 1 ? Parsing::leadingInteger(words[1]) : 0; };
    const auto currency = [&](const char* description, const char* category) {
        reward->item_ = runtime::make<RewardItem>(0, description, category);
        reward->count_ = std::uint32_t(countOf());
    };
    const std::string& kind = words[0];
    if (kind == "item") {
        if (words.size() < 2) throw std::runtime_error("invalid reward " + reward->reward_);
        for (std::size_t i = 1; i < words.size(); ++i) {
            const int id = Parsing::leadingInteger(words[i]);
            if (id == 0) continue;
            Ref<RewardItem>& shared = rewardItems_[id];
            if (!shared) shared = runtime::make<RewardItem>(id);
            reward->item_ = shared;
        }
        if (!reward->item_) reward->item_ = runtime::make<RewardItem>(0, reward->reward_, "?");
    } else if (kind == "coin" || kind == "coins") {
        currency("Coins", "m");
    } else if (kind == "vesk") {
        currency("Vesk", "w");
    } else if (kind == "exp") {
        currency("Experience Points", "xp");
    } else {
        reward->item_ = runtime::make<RewardItem>(0, reward->reward_, "?");
    }
    return reward;
}

void QuestReward::cacheRewardItems() {
    std::vector<int> ids;
    for (const auto& [id, item] : rewardItems_) {
        if (id > 0 && item->category.empty()) ids.push_back(id);
    }
    if (ids.empty()) return;
    Mcache::getItemInfo(
        ids, +[](ParamsGetItemInfo* params) {
            if (!params) return;
            for (const Ref<Item>& item : params->rgitem) {
                if (!item) continue;
                auto known = rewardItems_.find(item->getItemID());
                if (known != rewardItems_.end()) known->second->fromItem(*item);
            }
        });
}

bool QuestReward::hasCount() const {
    const std::string& category = getCategory();
    return count_ > 1 || category == "e" || category == "m" || category == "w" || category == "x";
}

void QuestReward::setItem(const Item& item) {
    item_->fromItem(item);
    rewardItems_[item_->itemID] = item_;
}

bool QuestReward::equals(const QuestReward& other) const {
    return count_ == other.count_ && getCategory() == other.getCategory() && getItemID() == other.getItemID();
}

double HelperCoinReward::parseCoinRewardFromActionField(std::string_view text) {
    const std::vector<std::string> words = wordsOfReward(text, false);
    for (std::size_t i = 0; i + 2 < words.size(); ++i) {
        if (words[i] != "reward-end" || words[i + 1] != "coins") continue;
        if (words[i + 2].empty()) return 0;
        return HelperString::toNumber(words[i + 2]).value_or(std::numeric_limits<double>::quiet_NaN());
    }
    return 0;
}

}  // namespace zantalia
