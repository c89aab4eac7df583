/*
 * Keeps the player's quests in step with what the server reports and runs the talks in which
 * inhabitants offer, follow up and reward them. Messages change the quests in quests_, which come
 * from the user's cache, and then refresh the heads and the hint pointer. A talk opens a dialog,
 * noted in dialog_, whose events come back to onNext, onStart, onReward and onStop; dialogQuest_
 * tells them which quest is meant. What the player decides leaves as QuestEvents.
 */
#include "client/quests/QuestManager.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/protocol/MessageBody.h"
#include "client/quests/ChallengeMenu.h"
#include "client/quests/NpcProperties.h"
#include "client/quests/QuestDialogUI.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestHint.h"
#include "client/quests/QuestMessages.h"
#include "client/quests/SpriteQuestHeads.h"
#include "client/rooms/Room.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/world/WorldClient.h"

namespace zantalia {

using namespace runtime;

static constexpr Point kHeadsAt = {10, 50};
static constexpr double kWaitWithQuests = 12000, kWaitWithout = 5000;

// quests_ is a reference got through cache_, so cache_ has to stay declared before it in the
// class.
QuestManager::QuestManager(WorldClient& world)
    : world_(world), cache_(QuestCache::getInstance(Interface::getUserID())), quests_(cache_->getQuests()) {
    makeHeads();
}

QuestManager::~QuestManager() = default;

void QuestManager::makeHeads() {
    if (Kworld::current().fQuestHeadsDisabled()) return;
    heads_ = world_.addChild(make<SpriteQuestHeads>());
    heads_->setPosition(kHeadsAt.x, kHeadsAt.y);
    for (const char* type : {QuestEvent::REWARD, QuestEvent::ACTIVATE, QuestEvent::DELETE_}) {
        heads_->listen(type, this, &QuestManager::relay);
    }
}

// Sends on a copy, as the received event is still on its way through its first sender.
void QuestManager::relay(QuestEvent& event) { dispatchEvent(*event.clone()); }

// --- the quests ---

void QuestManager::addQuest(const Ref<Quest>& quest) {
    quests_[quest->getID()] = quest;
    // An id can become active before its quest is known; activeQuest_ is then empty until the
    // quest arrives here and the choice is made again.
    if (quest->getID() == activeQuestID_) setActiveQuest(activeQuestID_);
}

Quest* QuestManager::getQuest(int id) const {
    auto found = quests_.find(id);
    return found == quests_.end() ? nullptr : found->second.get();
}

void QuestManager::setActiveQuest(int id, int state) {
    activeQuest_ = getQuest(id);
    activeQuestID_ = id;
    // With -1 the quest keeps the state it has.
    if (activeQuest_ && state != -1) activeQuest_->setState(state);
    cache_->setActiveQuest(id);
    if (heads_) heads_->setActiveQuest(activeQuest_.get());
    QuestHint::update();
}

// --- what the server says ---

Ref<Quest> QuestManager::readQuestDetails(const QuestDescription& told) {
    const int id = told.id_;
    Ref<Quest> quest(getQuest(id));
    // A known quest is filled anew instead of replaced, so whoever holds it, such as activeQuest_
    // or an open dialog, sees the new details.
    if (!quest) addQuest(quest = make<Quest>(id, 0));
    quest->readFromMessage(told);
    const std::vector<int>& places = quest->getRewarderLocations();
    QuestHint::registerNpc(quest->getRewarder(), places.empty() ? "" : std::to_string(places.front()));
    auto menu = as<ChallengeMenu>(dialog_);
    // Only an open menu of the same giver is refilled, and only when this quest could be offered
    // in it. For a dialog of another kind the cast comes out empty.
    if (menu && quest->isAvailableToStart() && !quest->isAutoStart() && menu->getNPC() == quest->getGiver()) {
        menu->update(getQuestsAvailableToStartByNPC(quest->getGiver()));
    }
    // For a new quest addQuest has run before the details were read, so the pointer needs this
    // second update.
    if (isActiveQuest(id)) QuestHint::update();
    if (heads_ && quest->isInProgress()) heads_->update();
    return quest;
}

void QuestManager::setQuestStatus(const QuestProgress& progress) {
    const Ref<Quest> quest(getQuest(progress.id));
    if (!quest) return Output::trace("Error: received status for unknown quest " + std::to_string(progress.id));
    quest->readStatusFromMessage(progress);
    if (heads_) heads_->update();
}

void QuestManager::readQuestEvent(const QuestNews& news) {
    const int id = news.id;
    if (id == 0) return setActiveQuest(0);
    // Comes before the check for an unknown quest: its id becomes active already, and addQuest
    // fills in the quest when the description arrives. A completed quest isn't made the followed
    // one.
    if (news.action != QuestAction::kCompleted) setActiveQuest(id);
    const Ref<Quest> quest(getQuest(id));
    // Has to look at the quest before readEventFromMessage takes in the news: the details are to
    // open by themselves only when the first leg starts and the quest wasn't yet in progress.
    if (news.action == QuestAction::kLegStarted && news.leg == 1 && heads_ && (!quest || !quest->isInProgress())) {
        heads_->autoShowDetails = true;
    }
    if (!quest) return Output::trace("Warning: received event for unknown quest " + std::to_string(id));
    quest->readEventFromMessage(news);
    if (heads_) heads_->update();
}

// --- questions ---

template <class F>
QuestManager::Quests QuestManager::select(F&& fWanted) const {
    Quests quests;
    for (const auto& [id, quest] : quests_) {
        if (fWanted(*quest)) quests.push_back(quest);
    }
    return quests;
}

QuestManager::Quests QuestManager::getQuestsGivenByNPC(int npc) const {
    return select([&](const Quest& quest) { return quest.getGiver() == npc; });
}
QuestManager::Quests QuestManager::getQuestsRewardedByNPC(int npc) const {
    return select([&](const Quest& quest) { return quest.getRewarder() == npc; });
}
QuestManager::Quests QuestManager::getQuestsAvailableToStartByNPC(int npc) const {
    return select([&](const Quest& quest) {
        return quest.getGiver() == npc && quest.isAvailableToStart() && !quest.isAutoStart();
    });
}
QuestManager::Quests QuestManager::getQuestsInProgress() const {
    return select([](const Quest& quest) { return quest.isInProgress(); });
}

bool QuestManager::hasAvailableQuestDetails(int npc) const {
    return std::ranges::any_of(getQuestsAvailableToStartByNPC(npc), &Quest::isDetailsAvailable,
                               [](const Ref<Quest>& quest) -> const Quest& { return *quest; });
}
bool QuestManager::hasQuestsForNPC(int npc) const {
    return std::ranges::any_of(quests_, [&](const auto& entry) {
        return entry.second->getGiver() == npc || entry.second->getRewarder() == npc;
    });
}

int QuestManager::getQuestGiverNPC(int questID) const {
    const Quest* quest = getQuest(questID);
    return quest ? quest->getGiver() : -1;
}
int QuestManager::getQuestRewarderNPC(int questID) const {
    const Quest* quest = getQuest(questID);
    return quest ? quest->getRewarder() : -1;
}

// npc must not be 0: getTalkPartner gives 0 for a leg that asks for something else, and that would
// match.
static bool asksToTalkTo(const QuestLeg& leg, int npc) { return !leg.isDone() && leg.getTalkPartner() == npc; }

std::optional<QuestManager::Talk> QuestManager::getTalkLegForNPC(int npc) const {
    for (const auto& [id, quest] : quests_) {
        if (!quest->isInProgress() || !quest->isDetailsAvailable()) continue;
        // With ordered legs only the current one counts, even if a later one names this
        // inhabitant; otherwise any open leg will do.
        if (quest->isLegsInOrder()) {
            QuestLeg* leg = quest->getCurrentLeg();
            if (leg && asksToTalkTo(*leg, npc)) return Talk{quest, leg};
            continue;
        }
        for (const Ref<QuestLeg>& leg : quest->getLegs()) {
            if (asksToTalkTo(*leg, npc)) return Talk{quest, leg};
        }
    }
    return std::nullopt;
}

// --- talks ---

QuestManager::Shown QuestManager::startQuestDialogForNPC(int npc, const std::string& playerName, Container* parent) {
    playerName_ = playerName;
    // onNext comes without a parent and goes on in the one remembered here.
    if (parent) dialogParent_ = Weak<Container>(parent);
    npc_ = npc;
    // The order decides what the inhabitant talks about first: an open talk leg, then a reward
    // that is due, new quests, a quest of his still in progress, and last his words for having
    // nothing.
    if (const auto talk = getTalkLegForNPC(npc)) {
        dialogQuest_ = talk->quest;
        // Where legs may be done in any order, the one found must become current before the dialog
        // is made, since the dialog is given only the quest.
        dialogQuest_->setCurrentLeg(talk->leg->getID());
        return showDialog("progress");
    }
    Quests due = getQuestsRewardedByNPC(npc);
    std::erase_if(due, [](const Ref<Quest>& quest) { return !quest->isCompleteExceptReward(); });
    if (!due.empty()) {
        const bool fActive = std::ranges::find(due, activeQuest_) != due.end();
        return selectReward(fActive ? activeQuest_ : due.front(), dialogParent_.get());
    }
    if (Shown offer = offerQuests(npc)) return offer;
    for (const Ref<Quest>& quest : getQuestsGivenByNPC(npc)) {
        if (quest->isInProgress()) return startQuest(quest->getID(), playerName, dialogParent_.get());
    }
    return sayNothing(npc);
}

QuestManager::Shown QuestManager::offerQuests(int npc) {
    const Player* me = Pcache::playerMe();
    Quests offers;
    for (const Ref<Quest>& quest : getQuestsAvailableToStartByNPC(npc)) {
        if (!quest->hasDetails()) continue;
        // Who has a name and a password needs no reminder.
        if (quest->getID() == Quest::kSaveCharacterQuestID && me && !me->isGuest) {
            quest->setState(Quest::kStateInvalid);
        } else {
            offers.push_back(quest);
        }
    }
    if (offers.empty()) return nullptr;
    // With kMostOpenQuests at 5, four quests in progress still open the menu; with five, a dialog
    // gets the list of those instead, and only its "stop" is listened to.
    if (canStartNewQuest()) return selectQuest(offers, dialogParent_.get());
    auto dialog = QuestDialogUI::createDialog("maxopen", getQuestsInProgress(), playerName_);
    dialog->setSpeaker(npc, NpcProperties::getName(npc));
    dialog->listen("stop", this, &QuestManager::onStop);
    return putIntoParent(dialog);
}

QuestManager::Shown QuestManager::sayNothing(int npc) {
    const std::string own = "quest.none." + std::to_string(npc);
    // Cleared so that onNext starts the talk over instead of going on with an earlier quest.
    dialogQuest_ = nullptr;
    // A text that comes back as its own key, such as "quest.none.96001", counts as missing. Quest
    // givers get the dialog regardless.
    if (!NpcProperties::isQuestGiver(npc) && GlobalStringResources::getString(own) == own) return nullptr;
    return showDialog("nothing", npc);
}

// None for a state that nobody talks about.
static std::string_view dialogTypeOf(const Quest& quest) {
    switch (quest.getState()) {
        case Quest::kStateAvailable:
            return "accept";
        case Quest::kStateAccepted:
        case Quest::kStateInProgress:
            return "progress";
        default:
            return {};
    }
}

QuestManager::Shown QuestManager::showDialog(std::string_view type, int npc) {
    if (!dialogParent_) return nullptr;
    // Without a type the state of dialogQuest_ chooses: available gives "accept", accepted or in
    // progress gives "progress", and for other states nothing is shown.
    if (type.empty() && dialogQuest_) type = dialogTypeOf(*dialogQuest_);
    if (type.empty()) return nullptr;
    const QuestDialogUI::Subject subject =
        type == "nothing" ? QuestDialogUI::Subject(npc) : QuestDialogUI::Subject(dialogQuest_);
    auto dialog = QuestDialogUI::createDialog(type, subject, playerName_, npc_);
    // It is whom the player tapped who speaks.
    if (npc_ && dialogQuest_ && npc_ != dialogQuest_->getGiver()) {
        dialog->setSpeaker(npc_, NpcProperties::getName(npc_));
    }
    dialog->listen("next", this, &QuestManager::onNext);
    dialog->listen("stop", this, &QuestManager::onStop);
    return putIntoParent(dialog);
}

QuestManager::Shown QuestManager::putIntoParent(const Ref<DisplayObject>& dialog) {
    if (!dialogParent_) return nullptr;
    dialogParent_->addChild(dialog);
    dialog->setPosition(0, 0);
    return dialog_ = dialog;
}

QuestManager::Shown QuestManager::startQuest(int id, const std::string& playerName, Container* parent) {
    // Unlike in startQuestDialogForNPC, a null parent is taken over too, and then showDialog shows
    // nothing.
    dialogParent_ = Weak<Container>(parent);
    playerName_ = playerName;
    Quest* quest = getQuest(id);
    if (!quest || !quest->isDetailsAvailable()) return nullptr;
    dialogQuest_ = quest;
    return showDialog();
}

// On the shell's dialog layer, which a world of its own doesn't have.
QuestManager::Shown QuestManager::putOnScreen(const Ref<DisplayObject>& dialog) {
    Container* layer = ShellDialogContainer::getInstance();
    if (!layer) layer = stage2d();
    layer->addChild(dialog);
    return dialog_ = dialog;
}

QuestManager::Shown QuestManager::selectQuest(const Quests& quests, Container* parent) {
    dialogParent_ = Weak<Container>(parent);
    auto menu = make<ChallengeMenu>(quests);
    menu->listen(QuestEvent::START, this, &QuestManager::onStart);
    menu->listen("stop", this, &QuestManager::onStop);
    putOnScreen(menu);
    // The mouse is asked for in the parent's coordinates, so the menu must have been added first.
    menu->setPosition({menu->parent()->mouseX(), menu->parent()->mouseY()});
    return menu;
}

QuestManager::Shown QuestManager::selectReward(const Ref<Quest>& quest, Container* parent) {
    // Visible heads show the quest themselves. What they return isn't noted in dialog_, so
    // hideDialog() without an argument doesn't reach it.
    if (heads_ && heads_->visible()) return heads_->showDetailsForQuest(*quest);
    dialogParent_ = Weak<Container>(parent);
    auto dialog = make<ChallengeReward>(quest);
    dialog->listen(QuestEvent::REWARD, this, &QuestManager::onReward);
    putOnScreen(dialog);
    dialog->setPosition({dialog->parent()->mouseX(), dialog->parent()->mouseY()});
    return dialog;
}

void QuestManager::hideDialog(Shown dialog) {
    if (!dialog) dialog = dialog_;
    if (!dialog) return;
    // Only when it is the present one: onNext hides the old dialog while dialog_ may already hold
    // its successor.
    if (dialog == dialog_) dialog_ = nullptr;
    if (auto card = as<QuestCard>(dialog)) {
        card->close();
    } else {
        dialog->removeFromParent();
    }
}

void QuestManager::closeDialogs() {
    // Reaches only the heads; dialog_ is left to hideDialog.
    if (heads_) heads_->close();
}

// --- what dialogs report ---

void QuestManager::onNext() {
    // Showing the next dialog overwrites dialog_, so the old one is noted first and hidden at the
    // end. If nothing new came up, dialog_ is still the noted one and hideDialog clears it.
    const Shown noted = dialog_;
    if (!dialogQuest_) {
        startQuestDialogForNPC(npc_, playerName_);
    } else if (dialogQuest_->isAvailableToStart()) {
        accept();
    } else {
        showDialog();
    }
    hideDialog(noted);
}

void QuestManager::onStart(QuestEvent& event) {
    dialogQuest_ = getQuest(event.getQuestID());
    dialog_ = nullptr;  // it closes itself
    if (dialogQuest_) accept();
}

void QuestManager::accept() {
    // Holds its own reference, because listeners of the event below may start another talk and
    // change dialogQuest_.
    const Ref<Quest> quest = dialogQuest_;
    quest->setState(Quest::kStateAccepted);
    // activeQuest_ changes at once but activeQuestID_ doesn't, so isActiveQuest() keeps its old
    // answer until setActiveQuest runs with the new id.
    activeQuest_ = quest;
    quest->setLeg(0);
    dispatchEvent(QuestEvent(QuestEvent::QUEST, 0, quest->getID()));
    cache_->setActiveQuest(quest->getID());
    if (heads_) heads_->setActiveQuest(quest.get());
}

void QuestManager::onReward(QuestEvent& event) {
    relay(event);
    auto dialog = as<ChallengeReward>(dialog_);
    if (!dialog) return;
    // The dialog stays open after the reward to offer what comes next. Without this removal a
    // second reward event from it would be relayed again.
    dialog->removeEventListener(QuestEvent::REWARD, {this, &QuestManager::onReward});
    dialog->listen(QuestEvent::START, this, &QuestManager::onStart);
    dialog->listen("stop", this, &QuestManager::onStop);
    const Quests next = getQuestsAvailableToStartByNPC(dialog->getNPC());
    // Quests already on offer get the longer wait of 12000, none the shorter one of 5000.
    dialog->waitForNewQuests(next.empty() ? kWaitWithout : kWaitWithQuests, next);
}

// --- the heads beside the room ---

void QuestManager::showQuestHeads(bool fVisible) {
    if (!heads_) return;
    const Player* me = Pcache::playerMe();
    // The caller's wish can only be turned down: the player's flag or the room may hide the heads,
    // but neither makes them visible.
    if (me && UIFlag::HideQuestHeads.fEnabledForPlayer(*me)) fVisible = false;
    if (world_.getRoom() && !world_.getRoom()->isQuestHeadsEnabled()) fVisible = false;
    heads_->setVisible(fVisible);
    // Follows the outcome, not the wish: hints for rewards are on just when the heads are hidden.
    // Without heads the early return leaves that setting untouched.
    QuestHint::setEnabledForReward(!fVisible);
}

void QuestManager::showQuestDetails(int questID) {
    Quest* quest = cache_->getQuest(questID);
    if (heads_ && quest && quest->hasDetails() && quest->isInProgress()) heads_->showDetailsForQuest(*quest);
}

}  // namespace zantalia
