#include "client/quests/NpcManager.h"

#include "client/avatar/WorldPerson.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/protocol/LockedFeatures.h"
#include "client/quests/ChallengeMenu.h"
#include "client/quests/CrewDialog.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestDialogUI.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/Room.h"
#include "client/shell/ShellConnection.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Chance.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLooksAgain = 500;

NpcManager::NpcManager(WorldClient& world)
    : world_(world),
      quests_(make<QuestManager>(world)),
      helpers_(make<NpcHelperManager>()),
      miniQuests_(make<MiniQuestManager>()) {
    NpcTalks::current = this;
}

NpcManager::~NpcManager() {
    if (NpcTalks::current == this) NpcTalks::current = nullptr;
}

// --- talks ---

static std::string nameToSay(const WorldPerson* me) { return me ? Quest::nameToSay(*me->getPlayer()) : ""; }

DisplayObject* NpcManager::startDialogForNPC(int npcUserID, Container& parent) {
    hideDialog();
    quests_->closeDialogs();  // on a phone the details of a task would lie over the talk
    QuestDialogUI::setLeft(false);
    const std::string name = nameToSay(world_.getMe());
    if (Kworld::current().fDazmora()) {
        const bool fOnDuty = isHelperNPC(npcUserID) || isCrewNPC(npcUserID) || canStartQuestOf(npcUserID);
        return fOnDuty ? chatOfDazmora() : nullptr;
    }
    if (isCrewNPC(npcUserID)) return talkOfCrews(npcUserID, parent);
    if (!quests_->getTalkLegForNPC(npcUserID)) {
        if (isHelperNPC(npcUserID)) return helpers_->startHelp(npcUserID, parent).get();
        if (shouldShowIntro(npcUserID)) return showIntro().get();
    }
    return quests_->startQuestDialogForNPC(npcUserID, name, &parent).get();
}

DisplayObject* NpcManager::chatOfDazmora() {
    auto bubble = world_.addChild(make<SpriteTextBubble>(
        120, 54, LS("totem_party.intro_chat" + std::to_string(1 + Chance::below(8))),
        TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = 0}, 58));
    bubble->setPosition(world_.mouseX() + 20 - bubble->width() / 2, world_.mouseY() - bubble->height());
    make<TweenHelper>(bubble, "alpha", 1, 0, 1500)->start(2000, true);
    return bubble.get();
}

bool NpcManager::isCrewNPC(int npcUserID) { return npcUserID == 96018 || npcUserID == 96217 || npcUserID == 96313; }

DisplayObject* NpcManager::talkOfCrews(int npcUserID, Container& parent) {
    WorldPerson* me = world_.getMe();
    if (!me) return nullptr;
    const LockedFeatures& feature = LockedFeatures::kCreateCrew;
    const bool fInCrew = me->getCrewId() > 0;
    if (fInCrew || feature.isLocked(me->getPlayer()->lockedFeatures)) {
        auto dialog = parent.addChild(make<QuestDialogUI>());
        dialog->setSpeaker(npcUserID, NpcProperties::getName(npcUserID));
        dialog->addText(fInCrew ? LS("melvin.chat1") : LS("melvin.chat2", feature.getLevelRequired(), me->getName()));
        dialog->addCloseButton();
        dialog->resize();
        dialog->setPosition(0, 0);
        crewTalk_ = dialog;
    } else {
        SystemLink::navigateTo("hidechat");  // an open chat window would lie on it
        auto dialog = world_.addChild(make<CrewDialog>(*me, npcUserID));
        dialog->setPosition(Point{world_.mouseX(), world_.mouseY()});
        crewTalk_ = dialog;
    }
    crewTalk_->listen("stop", this, &NpcManager::hideDialog);
    return crewTalk_.get();
}

void NpcManager::receivedAvatarNameOK(int status, const std::string& alternatives, const std::string& error) {
    if (auto dialog = dynamic_cast<CrewDialog*>(world_.childByName("crew"))) {
        dialog->checkNameResponse(status, alternatives, error);
    }
}

bool NpcManager::isDisplayingDialog() const {
    const DisplayObject* help = helpers_->dialog_.get();
    const DisplayObject* talk = quests_->getDialog();
    return (help && help->stage()) || (talk && talk->stage()) || (crewTalk_ && crewTalk_->stage());
}

void NpcManager::hideDialog() {
    quests_->hideDialog();
    helpers_->hideDialog();
    if (crewTalk_) std::exchange(crewTalk_, nullptr)->close();
}

void NpcManager::onRoomLeft() {
    quests_->closeDialogs();
    if (crewTalk_) std::exchange(crewTalk_, nullptr)->close();
}

void NpcManager::turnDialog(bool fLeft) { QuestDialogUI::setLeft(fLeft); }

// --- the first inhabitant whom a newcomer meets ---

void NpcManager::showIntroduction() {
    enableIntro();
    showIntro();
}

Ref<DisplayObject> NpcManager::showIntro() {
    const WorldPerson *npc = world_.getPerson(introNPC_), *me = world_.getMe();
    if (introSeen() || !npc || !me || !npc->isLoaded() || !quests_->hasAvailableQuestDetails(introNPC_)) {
        return nullptr;
    }
    const ShellCommands* shell = ShellConnection::shell();
    const bool fFree = !shell || shell->isRoomFree();
    if (!std::exchange(roomWasFree_, fFree) || !fFree) {  // a page that he came for may be on its way
        if (!introWaits_) {
            introWaits_ = Delayer::call(kLooksAgain, {this, [this] {
                                                          introWaits_ = nullptr;
                                                          showIntro();
                                                      }});
        }
        return nullptr;
    }
    if (WorldMessageHandler* handler = world_.getMessageHandler()) handler->setQuestIntroSeen();
    introShown_ = true;
    Container* layer = ShellDialogContainer::getInstance();
    const Ref<DisplayObject> talk =
        quests_->startQuestDialogForNPC(introNPC_, nameToSay(me), layer ? layer : stage2d());
    if (auto card = as<ChallengeMenu>(talk)) {
        const int beside = int(60 * TextHelper::legible(12) / 12);  // half of his name
        const Point rightEdge = {SpriteStage2d::designWidth, SpriteStage2d::designHeight / 2};
        card->setPosition(SpriteStage2d::mapCoordToLocal(card->parent(), rightEdge));
        const double left = SpriteStage2d::mapCoordToGlobal(card.get(), {0, 0}).x;
        // The player and the inhabitant stand left of the card.
        world_.getShellInterface().putCharacterAt(int(SpriteStage2d::window().x), int(left) - beside);
        card->listen("removedFromStage", this, &NpcManager::onIntroClosed);
    }
    return talk;
}

// Whoever doesn't take the first quest is free for everybody else.
void NpcManager::onIntroClosed() {
    for (const Ref<Quest>& quest : quests_->getQuestsAvailableToStartByNPC(introNPC_)) {
        world_.actOnQuest(quest->getID(), QuestEvent::DELETE_);
    }
}

// --- inhabitants come and are met ---

bool NpcManager::canStartQuestOf(int npcUserID) const {
    if (quests_->hasAvailableQuestDetails(npcUserID)) return true;
    for (const Ref<Quest>& quest : quests_->getQuestsRewardedByNPC(npcUserID)) {
        if (quest->isCompleteExceptReward()) return true;
    }
    return false;
}

void NpcManager::onNpcLoaded(WorldPerson& npc) {
    if (Room* room = world_.getRoom()) QuestHint::register_(QuestHint::kHintNPC, room);
    if (canStartQuestOf(npc.getUserID()) || isHelperNPC(npc.getUserID())) npc.updateNPCMarker();
    showIntro();
    miniQuests_->setEntryConditions(world_.getMe(), npc);
}

void NpcManager::onNpcVisible(WorldPerson& npc) {
    miniQuests_->setEntryConditions(world_.getMe(), npc);
    updateMiniQuests(npc, "find(person)");
}

void NpcManager::updateMiniQuests(WorldPerson& npc, const char* action) {
    const auto rewards = miniQuests_->update(world_.getMe(), npc, action);
    WorldMessageHandler* handler = world_.getMessageHandler();
    if (!rewards || !handler) return;
    handler->removeMiniquestTab();
    for (const MiniQuestReward& reward : *rewards) {
        if (reward.itemID != 0) {
            handler->earnMiniquestItem(reward.itemID);
        } else {
            handler->addMiniquestTab(reward.url, reward.name);
        }
    }
}

Ref<ToolTip> NpcManager::addTooltipToNPC(WorldPerson& person, const FString& text,
                                         const Callback<void()>& onClickEvent) {
    constexpr int kWidest = 140;
    constexpr double kAboveHead = 10;
    auto tip = make<ToolTip>(world_.getRoom(), kWidest, 0);
    const auto head = person.getHeadBounds(stage2d());
    if (!head) return tip;
    tip->show(nullptr, head->center().x, head->y - kAboveHead, text, ToolTip::kAlignBotCenter, false,
              ToolTip::kStyleDefault, false);
    if (onClickEvent) {
        tip->setMouseEnabled(true);
        tip->setButtonMode(true);
        tip->listen("click", tip.get(), [onClickEvent] { onClickEvent(); });
    }
    return tip;
}

}  // namespace zantalia
