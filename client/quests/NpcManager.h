#pragma once
#include "client/core/helpers/Delayer.h"
#include "client/core/localization/LString.h"
#include "client/quests/MiniQuestManager.h"
#include "client/quests/NpcHelper.h"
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
    void enableIntro() { m_shouldShowIntro = true; }
    void showIntroduction() override;
    bool introSeen() const { return !m_shouldShowIntro || m_introShown; }
    bool shouldShowIntro(int npcUserID) const { return npcUserID == m_introNPC && !introSeen(); }
    int getIntroNPC() const { return m_introNPC; }
    void receivedAvatarNameOK(int status, const std::string& alternatives, const std::string& error);

    // --- inhabitants come and are met ---
    void onNpcLoaded(WorldPerson& npc);
    void onNpcVisible(WorldPerson& npc) override;
    void updateMiniQuests(WorldPerson& npc, const char* action) override;
    // Over his head. With a function, it can be clicked.
    Ref<ToolTip> addTooltipToNPC(WorldPerson& person, const FString& text,
                                 const runtime::Callback<void()>& functionClickEvent = nullptr);

    // --- questions ---
    bool isQuestNPC(int npcUserID) const { return m_quests->hasQuestsForNPC(npcUserID); }
    bool canStartQuestOf(int npcUserID) const override;
    bool isHelperNPC(int npcUserID) const override { return m_helpers->hasHelp(npcUserID); }
    bool hasHelpForNPC(int npcUserID) const { return isHelperNPC(npcUserID); }
    NpcHelper* getHelpForNPC(int npcUserID) const { return m_helpers->getHelpForNPC(npcUserID); }
    void addHelp(const Ref<NpcHelper>& help) { m_helpers->addHelp(help); }
    static bool isCrewNPC(int npcUserID);
    void showQuestHeads(bool fShow) override { m_quests->showQuestHeads(fShow); }
    QuestManager* getQuestManager() const { return m_quests.get(); }

private:
    runtime::DisplayObject* talkOfCrews(int npcUserID, runtime::Container& parent);
    runtime::DisplayObject* chatOfDazmora();
    void onIntroClosed();

    WorldClient& m_world;
    Ref<QuestManager> m_quests;
    Ref<NpcHelperManager> m_helpers;
    Ref<MiniQuestManager> m_miniQuests;
    Ref<QuestCard> m_crewTalk;
    int m_introNPC = 97001;  // he lights the lamps, and knows who is new
    bool m_shouldShowIntro = false, m_introShown = false;
    bool m_roomWasFree = false;
    Ref<Cancellable> m_introWaits;  // until nothing lies over the room
};

}  // namespace zantalia
