#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

class WorldPerson;

// What avatars tell and ask of who lets inhabitants talk, give quests and help.
class NpcTalks {
public:
    virtual ~NpcTalks() = default;
    static inline NpcTalks* current = nullptr;  // none: inhabitants only stand there

    // The dialog comes into the container at his head. Returns what is shown, or none.
    virtual runtime::DisplayObject* startDialogForNPC(int npcUserID, runtime::Container& parent) = 0;
    virtual bool isDisplayingDialog() const = 0;
    virtual void hideDialog() = 0;
    virtual void turnDialog(bool fLeft) = 0;  // it lies at the left of who speaks, or at the right
    virtual void onNpcVisible(WorldPerson& npc) = 0;
    virtual void updateMiniQuests(WorldPerson& person, const char* action) = 0;
    virtual bool canStartQuestOf(int npcUserID) const = 0;
    virtual bool isHelperNPC(int npcUserID) const = 0;
    virtual void showIntroduction() = 0;
    virtual void showQuestHeads(bool fShow) = 0;
};

}  // namespace zantalia
