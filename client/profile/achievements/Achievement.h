#pragma once
#include "client/quests/QuestMessages.h"

namespace zantalia {

// An achievement of the sister world.
struct Achievement {
    int id = 0, gameID = 0, unlockID = 0;
    std::string title, summary;  // keys of texts
    int coinReward = 0, times = 0;

    void fields(const auto& field) {
        field(Tag::kDBID, id, Tag::kDBGameID, gameID, Tag::kDBTitle, title, Tag::kDBDescription, summary);
        field(Tag::kDBCoins, coinReward, Tag::kDBUnlocks, unlockID);
        field.ifSet(Tag::kDBCount, times);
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
