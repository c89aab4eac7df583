#pragma once
#include "client/quests/QuestCard.h"

namespace zantalia {

class Quest;

// What one inhabitant offers: his quests with what they are about and what they give. Raises "start" with the chosen
// one (QuestEvent), and "stop".
class ChallengeMenu : public QuestCard {
public:
    using Quests = std::vector<Ref<Quest>>;

    explicit ChallengeMenu(const Quests& quests);
    int getNPC() const { return npc_; }
    void update(const Quests& quests);
    // Beside that point of its parent, wholly on the stage.
    void setPosition(runtime::Point at);
    using Sprite::setPosition;

private:
    void addQuest(Quest& quest, bool fAlone);
    void start(int questID);

    int npc_;
};

// What a quest gives: one choice for each reward id, then the next quests for a while. Raises "reward" with the chosen
// id, then "start" and "stop".
class ChallengeReward : public QuestCard {
public:
    explicit ChallengeReward(Ref<Quest> quest);
    int getNPC() const;
    void setPosition(runtime::Point at);
    using Sprite::setPosition;
    // Goes by itself after so many milliseconds, unless the player takes a quest.
    void waitForNewQuests(double milliseconds, const ChallengeMenu::Quests& quests);

private:
    void choose(int rewardID);

    Ref<Quest> quest_;
};

// The giver's thanks and what he gives, as rows of a card; with a choice, each group has a button. The function gets
// the reward id.
void addRewardsTo(QuestCard& card, const Quest& quest, const runtime::Callback<void(int)>& whenChosen);

}  // namespace zantalia
