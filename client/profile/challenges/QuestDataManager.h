#pragma once
#include "client/quests/QuestRequests.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// The player's own quests, open and done. They are the same objects as the world's. Raises "change" when something is
// different.
class QuestDataManager : public runtime::EventDispatcher {
public:
    using Quests = std::vector<Ref<Quest>>;

    QuestDataManager();
    void update();  // asks the server
    void close();

    Quests getOpenQuests() const;
    Quests getCompletedQuests() const;
    Quest* getActiveQuest() const;  // none when he follows no open one
    void activateQuest(int questID);
    void dropQuest(int questID);

private:
    void act(const char* action, int questID);
    void onStatus(SretvalRequestQuestStatus* reply);

    Ref<QuestCache> cache_;
};

}  // namespace zantalia
