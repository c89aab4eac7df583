#pragma once
#include "client/quests/QuestCard.h"
#include "client/quests/QuestMessages.h"

namespace zantalia {

class Quest;
class RoundHead;

// The givers of the running quests in a column beside the room, the active one ringed. A tap opens what is to do and
// what it gives. Raises "reward", "active" and "delete" (QuestEvent).
class SpriteQuestHeads : public runtime::Sprite {
public:
    // What was done for a quest is lost with it.
    static void askToDrop(const Quest& quest, runtime::DisplayObject& owner, const runtime::Callback<void()>& onYes);

    static constexpr int kMost = kMostOpenQuests;

    SpriteQuestHeads();
    void update();
    void setActiveQuest(Quest* quest);
    // What is shown, or none.
    Ref<DisplayObject> showDetailsForQuest(Quest& quest);
    void close();

    bool autoShowDetails = false;  // of the next quest that becomes active and has them

private:
    void showHeads(const std::vector<Quest*>& quests);
    Ref<DisplayObject> makeHead(Quest& quest);
    void toggle(Quest& quest);
    void fill(Quest& quest);
    void raise(const char* type, int param, int questID);

    Ref<Quest> active_, shown_;
    Ref<runtime::Sprite> heads_;
    std::vector<std::tuple<Quest*, bool, bool>> shownHeads_;  // whether it is the active one, and whether it pays
    Ref<QuestCard> card_;
};

}  // namespace zantalia
