#include "client/quests/QuestCache.h"

#include "client/core/PlayerReset.h"

namespace zantalia {

static const PlayerReset::Entry kForgetQuests(&QuestCache::reset);

QuestCache::QuestCache(int userID) { m_cache[userID] = this; }

Ref<QuestCache> QuestCache::getInstance(int userID) {
    auto found = m_cache.find(userID);
    return found == m_cache.end() ? runtime::make<QuestCache>(userID) : found->second;
}

void QuestCache::forEachQuest(const std::function<void(Quest&)>& function) const {
    const Quests quests = m_quests;
    for (const auto& [id, quest] : quests) function(*quest);
}

Quest* QuestCache::getQuest(int id) const {
    auto found = m_quests.find(id);
    return found == m_quests.end() ? nullptr : found->second.get();
}

void QuestCache::clear() {
    const Ref<QuestCache> hold(this);
    std::erase_if(m_cache, [this](const auto& entry) { return entry.second == this; });
}

int QuestCache::findNPC(int npcUserID) const {
    for (const auto& [id, quest] : m_quests) {
        if (quest->getGiver() == npcUserID) return quest->getGiverLocation();
        if (quest->getRewarder() != npcUserID) continue;
        return quest->getRewarderLocations().empty() ? 0 : quest->getRewarderLocations().front();
    }
    return -1;
}

Quest* QuestCache::setActiveQuest(int id) {
    m_activeQuestID = id;
    return getActiveQuest();
}

}  // namespace zantalia
