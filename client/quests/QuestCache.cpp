#include "client/quests/QuestCache.h"

#include "client/core/PlayerReset.h"

namespace zantalia {

static const PlayerReset::Entry kForgetQuests(&QuestCache::reset);

QuestCache::QuestCache(int userid) { cache_[userid] = this; }

Ref<QuestCache> QuestCache::getInstance(int userid) {
    auto found = cache_.find(userid);
    return found == cache_.end() ? runtime::make<QuestCache>(userid) : found->second;
}

void QuestCache::forEachQuest(const std::function<void(Quest&)>& function) const {
    const Quests quests = quests_;
    for (const auto& [id, quest] : quests) function(*quest);
}

Quest* QuestCache::getQuest(int id) const {
    auto found = quests_.find(id);
    return found == quests_.end() ? nullptr : found->second.get();
}

void QuestCache::clear() {
    const Ref<QuestCache> hold(this);
    std::erase_if(cache_, [this](const auto& entry) { return entry.second == this; });
}

int QuestCache::findNPC(int npcUserID) const {
    for (const auto& [id, quest] : quests_) {
        if (quest->getGiver() == npcUserID) return quest->getGiverLocation();
        if (quest->getRewarder() != npcUserID) continue;
        return quest->getRewarderLocations().empty() ? 0 : quest->getRewarderLocations().front();
    }
    return -1;
}

Quest* QuestCache::setActiveQuest(int id) {
    activeQuestID_ = id;
    return getActiveQuest();
}

}  // namespace zantalia
