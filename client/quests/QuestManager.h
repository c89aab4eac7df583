#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/quests/QuestCache.h"
#include "client/quests/QuestMessages.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class QuestEvent;
class SpriteQuestHeads;
class WorldClient;

// The player's quests in the world: what inhabitants say about them, which one he follows, how many he may have. Raises
// QuestEvents, which the world client passes to the server.
class QuestManager : public runtime::EventDispatcher {
public:
    static constexpr int kMaxOpenQuests = kMostOpenQuests;
    using Quests = std::vector<Ref<Quest>>;
    using Shown = Ref<runtime::DisplayObject>;  // none when there is nothing to show

    explicit QuestManager(WorldClient& world);
    ~QuestManager() override;

    // --- the quests ---
    void addQuest(const Ref<Quest>& quest);
    void removeQuest(int id) { quests_.erase(id); }
    bool hasQuest(int id) const { return quests_.contains(id); }
    Quest* getQuest(int id) const;
    Quest* getQuestDetails(int id) const { return getQuest(id); }
    void setActiveQuest(int id, int state = -1);
    bool isActiveQuest(int id) const { return id == activeQuestID_; }
    bool isQuestActive() const { return activeQuestID_ > 0; }
    Quest* getActiveQuest() const { return activeQuest_.get(); }

    // --- what the server says ---
    Ref<Quest> readQuestDetails(const QuestDescription& told);
    void setQuestStatus(const QuestProgress& progress);
    void readQuestEvent(const QuestNews& news);
    std::vector<Ref<Message>> doneEarly;  // for a quest just accepted, which runs once the server says so

    // --- questions ---
    Quests getQuestsGivenByNPC(int npc) const;
    Quests getQuestsRewardedByNPC(int npc) const;
    Quests getQuestsAvailableToStartByNPC(int npc) const;
    Quests getQuestsInProgress() const;
    bool hasAvailableQuestDetails(int npc) const;
    bool hasQuestsForNPC(int npc) const;
    int getNumQuestsInProgress() const { return int(getQuestsInProgress().size()); }
    bool canStartNewQuest() const { return getNumQuestsInProgress() < kMaxOpenQuests; }
    int getQuestGiverNPC(int questID) const;  // -1 for a quest that nobody knows
    int getQuestRewarderNPC(int questID) const;
    struct Talk {
        Ref<Quest> quest;
        Ref<QuestLeg> leg;
    };
    // A leg that asks the player to talk to that inhabitant.
    std::optional<Talk> getTalkLegForNPC(int npc) const;

    // --- talks ---
    // The parent stands at the inhabitant's head, and is remembered.
    Shown startQuestDialogForNPC(int npc, const std::string& playerName, runtime::Container* parent = nullptr);
    Shown startQuest(int id, const std::string& playerName, runtime::Container* parent);
    Shown selectQuest(const Quests& quests, runtime::Container* parent);
    Shown selectReward(const Ref<Quest>& quest, runtime::Container* parent);
    void hideDialog(Shown dialog = nullptr);  // the present one
    bool isDisplayingDialog() const { return bool(dialog_); }
    runtime::DisplayObject* getDialog() const { return dialog_.get(); }
    void closeDialogs();

    // --- the heads beside the room ---
    void showQuestHeads(bool fVisible);
    void showQuestDetails(int questID);

private:
    template <class F>
    Quests select(F&& fWanted) const;
    void makeHeads();
    Shown offerQuests(int npc);
    Shown sayNothing(int npc);
    Shown showDialog(std::string_view type = {}, int npc = 0);
    Shown putIntoParent(const Ref<runtime::DisplayObject>& dialog);
    Shown putOnScreen(const Ref<runtime::DisplayObject>& dialog);
    void onNext();
    void onStop() { hideDialog(); }
    void onStart(QuestEvent& event);
    void onReward(QuestEvent& event);
    void relay(QuestEvent& event);
    void accept();

    WorldClient& world_;
    Ref<QuestCache> cache_;
    QuestCache::Quests& quests_;
    Ref<Quest> activeQuest_, dialogQuest_;
    int activeQuestID_ = 0;  // follows when the server says so
    Shown dialog_;
    runtime::Weak<runtime::Container> dialogParent_;
    int npc_ = 0;
    std::string playerName_;
    Ref<SpriteQuestHeads> heads_;  // none in a world without them
};

}  // namespace zantalia
