#include "client/quests/QuestDialogUI.h"

#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/time/Delayer.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/Quest.h"
#include "client/ui/Colors.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTailLength = 16, kTailHeight = 22;

QuestDialogUI::QuestDialogUI() {
    last_ = Weak<QuestDialogUI>(this);
    const auto fadeOthers = [this] {
        if (stage()) WorldChatBubble::fadeNear(bounds(stage2d()));
    };
    listen("addedToStage", this, [this, fadeOthers] { Delayer::nextFrame({this, fadeOthers}); });
}

void QuestDialogUI::setLeft(bool fLeft) {
    fLeft_ = fLeft;
    if (last_) last_->resize();
}

Ref<QuestDialogUI> QuestDialogUI::createDialog(std::string_view type, const Subject& subject,
                                               const std::string& playerName, int speaker) {
    auto dialog = make<QuestDialogUI>();
    if (auto quest = std::get_if<Ref<Quest>>(&subject)) {
        if (type == "accept") {
            dialog->offer(**quest);
        } else {
            dialog->tellProgress(**quest, speaker);
        }
    } else if (auto npc = std::get_if<int>(&subject)) {
        dialog->sayNothing(*npc, playerName);
    } else {
        dialog->refuse(std::get<std::vector<Ref<Quest>>>(subject), playerName);
    }
    dialog->resize();
    return dialog;
}

void QuestDialogUI::offer(Quest& quest) {
    setSpeaker(quest.getGiver(), quest.getTitle());
    const std::string intro = quest.getIntro();
    addText(intro.empty() ? FString(quest.getDescription()) : FString(intro));
    addButton(LS("quest.later"), "stop");
    addButton(LS("quest.accept"), "next");
}

// Who sent the player to somebody else only reminds him of it.
void QuestDialogUI::tellProgress(Quest& quest, int speaker) {
    setSpeaker(quest.getGiver(), quest.getTitle());
    const QuestLeg* leg = quest.getCurrentLeg();
    const bool fReminds = leg && speaker && leg->getTalkPartner() && leg->getTalkPartner() != speaker;
    const std::string words = leg && !fReminds ? leg->getProgress() : "";
    addText(!words.empty() ? words : leg ? leg->getDescription() : quest.getDescription());
    addButton(LS("quest.ok"), "stop");
}

void QuestDialogUI::sayNothing(int npcUserID, const std::string& playerName) {
    setSpeaker(npcUserID, NpcProperties::getName(npcUserID));
    const std::string own = "quest.none." + std::to_string(npcUserID);
    addText(GlobalStringResources::getString(own) == own ? LS("quest.none", playerName) : LS(own, playerName));
    addButton(LS("quest.ok"), "stop");
}

void QuestDialogUI::refuse(const std::vector<Ref<Quest>>& open, const std::string& playerName) {
    setSpeaker(open.front()->getGiver(), LS("quest.offer"));
    addText(LS("quest.maxopen", playerName, int(open.size())));
    for (const Ref<Quest>& quest : open) addText("\xC2\xB7 " + quest->getTitle(), 13, kInk, true);
    addButton(LS("quest.ok"), "stop");
}

// The tail's tip stands at its position; turned to the left, the card ends there.
void QuestDialogUI::resize() {
    QuestCard::resize();
    const double tail = height_ * 0.62;
    const double edge = fLeft_ ? width_ : 0, tip = fLeft_ ? width_ + kTailLength : -kTailLength;
    Graphics& g = paper_->graphics();
    g.beginFill(Colors::Paper);
    g.moveTo(edge, tail - kTailHeight / 2);
    g.lineTo(tip, tail + kTailHeight / 3);
    g.lineTo(edge, tail + kTailHeight / 2);
    g.endFill();
    setPivot({fLeft_ ? 0 : tip, tail + kTailHeight / 3});
}

}  // namespace zantalia
