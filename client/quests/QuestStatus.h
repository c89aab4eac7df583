#pragma once

namespace zantalia {

// How far the server says that a quest or a leg of it has come.
struct QuestStatus {
    enum : int { kInvalid = -1, kReceived = 1, kStarted = 2, kAchieved = 3, kCompleted = 10 };
};

// What the server says has happened to a quest.
struct QuestAction {
    enum : int { kActivated = 1, kLegStarted, kLegCompleted, kCompletedExceptReward, kCompleted };
};

}  // namespace zantalia
