#pragma once
#include "client/quests/QuestMessages.h"

namespace zantalia {

// An achievement of the sister world.
struct Achievement {
    int m_id = 0, m_gameID = 0, m_unlockID = 0;
    std::string m_title, m_summary;  // keys of texts
    int m_coinReward = 0, m_times = 0;

    void fields(const auto& field) {
        field(Tag::kDBID, m_id, Tag::kDBGameID, m_gameID, Tag::kDBTitle, m_title, Tag::kDBDescription, m_summary);
        field(Tag::kDBCoins, m_coinReward, Tag::kDBUnlocks, m_unlockID);
        field.ifSet(Tag::kDBCount, m_times);
    }
};

// All of them, as quests of one step or as records, and the ids of those that are reached.
struct AchievementList {
    std::vector<QuestDescription> quests;
    std::vector<Achievement> records;
    std::vector<int> reached;

    void fields(const auto& field) {
        field(Tag::kTagQuest, quests, Tag::kTagResult, records);
        field.each(Tag::kTagID, Tag::kTagID, reached);
    }
};

}  // namespace zantalia
