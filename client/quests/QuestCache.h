#pragma once
#include <functional>
#include <map>

#include "client/quests/Quest.h"

namespace zantalia {

// The quests of one player, shared by all who show them.
class QuestCache : public runtime::Shared {
public:
    using Quests = std::map<int, Ref<Quest>>;

    // Becomes the cache of that player.
    explicit QuestCache(int userid);
    static Ref<QuestCache> getInstance(int userid);
    static Quests& getCachedQuests(int userid) { return getInstance(userid)->quests_; }
    static void reset() { cache_.clear(); }

    void forEachQuest(const std::function<void(Quest&)>& function) const;
    Quest* getQuest(int id) const;
    void addQuest(const Ref<Quest>& quest) { quests_[quest->getID()] = quest; }
    void updateQuest(const Ref<Quest>& quest) { addQuest(quest); }
    void removeQuest(const Quest& quest) { quests_.erase(quest.getID()); }
    void clear();                      // the player gets a new one; whoever holds this one keeps its quests
    int findNPC(int npcUserID) const;  // the place where one meets him, -1 when no quest knows

    Quest* setActiveQuest(int id);
    Quest* getActiveQuest() const { return getQuest(activeQuestID_); }
    Quests& getQuests() { return quests_; }

private:
    static inline std::map<int, Ref<QuestCache>> cache_;

    Quests quests_;
    int activeQuestID_ = 0;
};

}  // namespace zantalia
