#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

constexpr int kMostOpenQuests = 5;

// --- what a quest is about; texts are keys ---

RECORD(QuestRecord, (int, id_, kDBQuestID), (std::string, name_, kDBName), (std::string, title_, kDBTitle),
       (std::string, titleImage_, kDBTitleImage), (std::string, description_, kDBDescription),
       (std::string, intro_, kDBStartDialogID), (int, minLevel_, kDBMinLevel), (int, questidPreceding_, kDBUnlocks),
       (bool, legsInOrder_, kDBLegsInOrder), (int, giverUserID_, kDBGiverID), (int, rewarderUserID_, kDBRewarderID),
       (std::string, descriptionImage_, kDBDescriptionImage, ifSet), (int, gameID_, kDBGameID, ifSet),
       (bool, isMain_, kDBMain, ifSet), (bool, isAutoStart_, kDBAutoStart, ifSet))
// `times_` is how often it has to be done: {0} in the summary.
RECORD(QuestLegRecord, (int, id_, kDBLegID), (bool, reward_, kDBReward), (std::string, objective_, kDBObjective),
       (std::string, hint_, kDBHint), (std::string, summary_, kDBSummary),
       (std::string, progress_, kDBProgressDialogID, ifSet), (std::string, imageURL_, kDBImage, ifSet),
       (std::string, action_, kDBAction, ifSet), (int, times_, kDBCount, ifSet))
RECORD(QuestRewardRecord, (int, id, kDBRewardID), (std::string, reward, kDBReward))  // "item(12)", "coins 250"

struct QuestDescription : QuestRecord {
    std::vector<QuestLegRecord> legs;
    std::vector<QuestRewardRecord> rewards;
    std::vector<int> giverPlaces, rewarderPlaces;

    void fields(const auto& field) {
        QuestRecord::fields(field);
        field(Tag::kDBQuestLegs, legs, Tag::kDBQuestRewards, rewards);
        field.each(Tag::kTagGiver, Tag::kTagPlace, giverPlaces);
        field.each(Tag::kTagRewarder, Tag::kTagPlace, rewarderPlaces);
    }
};
RECORD(QuestDescriptions, (std::vector<QuestDescription>, quests, kTagQuest, anyTag))

// --- how far the player is with it ---

// How far a quest or a leg of it has come.
struct QuestStatus {
    enum : int { kInvalid = -1, kReceived = 1, kStarted = 2, kAchieved = 3, kCompleted = 10 };
};
RECORD(LegProgress, (int, id, kDBLegID), (int, status, kDBStatus))
RECORD(QuestPerson, (int, userid, kDBUserId), (std::string, thumbnail, kDBThumbnailURL))
RECORD(QuestProgress, (int, id, kDBQuestID), (int, status, kDBStatus), (bool, fAutoStart, kDBAutoStart, ifSet),
       (bool, fMain, kDBMain, ifSet), (std::int64_t, done, kDBDone, ifSet),
       (std::vector<LegProgress>, legs, kDBQuestLegProgress), (std::optional<QuestPerson>, giver, kDBGiverID),
       (std::optional<QuestPerson>, rewarder, kDBRewarderID))

enum class QuestKind { Tasks = 0, Achievements = 2 };
RECORD(QuestProgressWish, (bool, fDoneToo, kTagTotal), (QuestKind, kind, kTagType, ifSet),
       (std::optional<int>, start, kTagStart), (std::optional<int>, count, kTagSize))
RECORD(QuestProgressReply, (int, active, kDBActiveQuest, ifSet), (QuestKind, kind, kTagType, ifSet),
       (std::vector<QuestProgress>, quests, kTagQuest, anyTag))

// What can be had: who gives the quests after him, one of them, or one that the player has taken.
struct QuestOffer {
    Tag tag;
    int giver = 0, offered = 0, taken = 0, status = 0;

    static QuestOffer by(int giver) { return {.tag = Tag::kTagAvailable, .giver = giver}; }
    static QuestOffer of(int quest) { return {.tag = Tag::kTagQuest, .offered = quest}; }
    void fields(const auto& field) {
        field.ifSet(Tag::kTagUser, giver, Tag::kTagID, offered, Tag::kDBQuestID, taken, Tag::kDBStatus, status);
    }
};
RECORD(QuestOffers, (std::vector<QuestOffer>, all, kTagQuest, anyTag))

// --- what happens ---

struct QuestWish {
    enum { kAccept = 1, kDelete, kActivate, kReward };
    int quest = 0, npc = 0, action = 0, reward = 0;
    void fields(const auto& field) {
        field(Tag::kTagID, quest, Tag::kTagUser, npc, Tag::kTagAction, action, Tag::kTagReward, reward);
    }
};
RECORD(QuestWishes, (QuestWish, wish, kTagQuest))

// What the player has done: "npc(97003,talk)".
RECORD(QuestDeed, (std::string, deed, kTagAction), (std::string, details, kTagDetails, ifSet))

// What has happened to a quest, or an achievement: that one is of a game.
struct QuestAction {
    enum : int { kActivated = 1, kLegStarted, kLegCompleted, kCompletedExceptReward, kCompleted };
};
RECORD(QuestNews, (int, action, kTagAction), (int, id, kTagID), (int, leg, kTagLeg, ifSet),
       (int, gameID, kDBGameID, ifSet), (std::string, hint, kTagHint, ifSet))

// --- what inhabitants explain ---

RECORD(NpcHelperPage, (std::string, text, kDBDescription), (std::string, image, kDBImage), (int, page, kDBPage))
RECORD(NpcHelperPages, (std::vector<NpcHelperPage>, pages, kDBPage, anyTag))
RECORD(NpcHelperRecord, (int, npc, kTagUser), (std::vector<NpcHelperPages>, sets, kDBPage, anyTag))
RECORD(NpcHelpers, (std::vector<NpcHelperRecord>, all, kTagHelper))

}  // namespace zantalia
