#pragma once
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/quests/MiniQuestManager.h"
#include "client/quests/NpcHelper.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/NpcTalks.h"
#include "client/quests/QuestManager.h"

namespace zantalia {

class QuestCard;
class ToolTip;

// What happens between the player and an inhabitant: quests, help, crews, and small things that nobody announces.
class NpcManager : public runtime::Shared, public NpcTalks {
public:
    explicit NpcManager(WorldClient& world);
    ~NpcManager() override;

    // --- talks ---
    runtime::DisplayObject* startDialogForNPC(int npcUserID, runtime::Container& parent) override;
    bool isDisplayingDialog() const override;
    void hideDialog() override;
    void turnDialog(bool fLeft) override;
    void onRoomLeft();
    Ref<runtime::DisplayObject> showIntro();
    void enableIntro() { shouldShowIntro_ = true; }
    void showIntroduction() override;
    bool introSeen() const { return !shouldShowIntro_ || introShown_; }
    bool shouldShowIntro(int npcUserID) const { return npcUserID == introNPC_ && !introSeen(); }
    int getIntroNPC() const { return introNPC_; }
    void receivedAvatarNameOK(int status, const std::string& alternatives, const std::string& error);

    // --- inhabitants come and are met ---
    void onNpcLoaded(WorldPerson& npc);
    void onNpcVisible(WorldPerson& npc) override;
    void updateMiniQuests(WorldPerson& npc, const char* action) override;
    // Over his head. With a function, it can be clicked.
    Ref<ToolTip> addTooltipToNPC(WorldPerson& person, const FString& text,
                                 const runtime::Callback<void()>& onClickEvent = nullptr);

    // --- questions ---
    bool isQuestNPC(int npcUserID) const { return quests_->hasQuestsForNPC(npcUserID); }
    bool canStartQuestOf(int npcUserID) const override;
    bool isHelperNPC(int npcUserID) const override { return helpers_->hasHelp(npcUserID); }
    bool hasHelpForNPC(int npcUserID) const { return isHelperNPC(npcUserID); }
    NpcHelper* getHelpForNPC(int npcUserID) const { return helpers_->getHelpForNPC(npcUserID); }
    void addHelp(const Ref<NpcHelper>& help) { helpers_->addHelp(help); }
    static bool isCrewNPC(int npcUserID);
    void showQuestHeads(bool fShow) override { quests_->showQuestHeads(fShow); }
    QuestManager* getQuestManager() const { return quests_.get(); }

private:
    runtime::DisplayObject* talkOfCrews(int npcUserID, runtime::Container& parent);
    runtime::DisplayObject* chatOfDazmora();
    void onIntroClosed();

    WorldClient& world_;
    Ref<QuestManager> quests_;
    Ref<NpcHelperManager> helpers_;
    Ref<MiniQuestManager> miniQuests_;
    Ref<QuestCard> crewTalk_;
    int introNPC_ = NpcProperties::kLamplighter;
    bool shouldShowIntro_ = false, introShown_ = false;
    bool roomWasFree_ = false;
    Ref<Cancellable> introWaits_;  // until nothing lies over the room
};

}  // namespace zantalia
