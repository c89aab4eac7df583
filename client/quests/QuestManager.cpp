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

QuestManager::QuestManager(WorldClient& world)
    : m_world(world), m_cache(QuestCache::getInstance(Interface::getUserID())), m_quests(m_cache->getQuests()) {
    makeHeads();
}

QuestManager::~QuestManager() = default;

void QuestManager::makeHeads() {
    if (Kworld::current().fQuestHeadsDisabled()) return;
    m_heads = m_world.addChild(make<SpriteQuestHeads>());
    m_heads->setPosition(kHeadsAt.x, kHeadsAt.y);
    for (const char* type : {QuestEvent::REWARD, QuestEvent::ACTIVATE, QuestEvent::DELETE_}) {
        m_heads->listen(type, this, &QuestManager::relay);
    }
}

void QuestManager::relay(QuestEvent& event) { dispatchEvent(*event.clone()); }

// --- the quests ---

void QuestManager::addQuest(const Ref<Quest>& quest) {
    m_quests[quest->getID()] = quest;
    if (quest->getID() == m_activeQuestID) setActiveQuest(m_activeQuestID);
}

Quest* QuestManager::getQuest(int id) const {
    auto found = m_quests.find(id);
    return found == m_quests.end() ? nullptr : found->second.get();
}

void QuestManager::setActiveQuest(int id, int state) {
    m_activeQuest = getQuest(id);
    m_activeQuestID = id;
    if (m_activeQuest && state != -1) m_activeQuest->setState(state);
    m_cache->setActiveQuest(id);
    if (m_heads) m_heads->setActiveQuest(m_activeQuest.get());
    QuestHint::update();
}

// --- what the server says ---

Ref<Quest> QuestManager::readQuestDetails(const QuestDescription& told) {
    const int id = told.m_id;
    Ref<Quest> quest(getQuest(id));
    if (!quest) addQuest(quest = make<Quest>(id, 0));
    quest->readFromMessage(told);
    const std::vector<int>& places = quest->getRewarderLocations();
    QuestHint::registerNpc(quest->getRewarder(), places.empty() ? "" : std::to_string(places.front()));
    auto menu = as<ChallengeMenu>(m_dialog);
    if (menu && quest->isAvailableToStart() && !quest->isAutoStart() && menu->getNPC() == quest->getGiver()) {
        menu->update(getQuestsAvailableToStartByNPC(quest->getGiver()));
    }
    if (isActiveQuest(id)) QuestHint::update();
    if (m_heads && quest->isInProgress()) m_heads->update();
    return quest;
}

void QuestManager::setQuestStatus(const QuestProgress& progress) {
    const Ref<Quest> quest(getQuest(progress.id));
    if (!quest) return Output::trace("Error: received status for unknown quest " + std::to_string(progress.id));
    quest->readStatusFromMessage(progress);
    if (m_heads) m_heads->update();
}

void QuestManager::readQuestEvent(const QuestNews& news) {
    const int id = news.id;
    if (id == 0) return setActiveQuest(0);
    if (news.action != QuestAction::kCompleted) setActiveQuest(id);
    const Ref<Quest> quest(getQuest(id));
    if (news.action == QuestAction::kLegStarted && news.leg == 1 && m_heads && (!quest || !quest->isInProgress())) {
        m_heads->autoShowDetails = true;
    }
    if (!quest) return Output::trace("Warning: received event for unknown quest " + std::to_string(id));
    quest->readEventFromMessage(news);
    if (m_heads) m_heads->update();
}

// --- questions ---

template <class F>
QuestManager::Quests QuestManager::select(F&& fWanted) const {
    Quests quests;
    for (const auto& [id, quest] : m_quests) {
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
    return std::ranges::any_of(m_quests, [&](const auto& entry) {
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

static bool asksToTalkTo(const QuestLeg& leg, int npc) { return !leg.isDone() && leg.getTalkPartner() == npc; }

std::optional<QuestManager::Talk> QuestManager::getTalkLegForNPC(int npc) const {
    for (const auto& [id, quest] : m_quests) {
        if (!quest->isInProgress() || !quest->isDetailsAvailable()) continue;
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
    m_playerName = playerName;
    if (parent) m_dialogParent = Weak<Container>(parent);
    m_npc = npc;
    if (const auto talk = getTalkLegForNPC(npc)) {
        m_dialogQuest = talk->quest;
        m_dialogQuest->setCurrentLeg(talk->leg->getID());
        return showDialog("progress");
    }
    Quests due = getQuestsRewardedByNPC(npc);
    std::erase_if(due, [](const Ref<Quest>& quest) { return !quest->isCompleteExceptReward(); });
    if (!due.empty()) {
        const bool fActive = std::ranges::find(due, m_activeQuest) != due.end();
        return selectReward(fActive ? m_activeQuest : due.front(), m_dialogParent.get());
    }
    if (Shown offer = offerQuests(npc)) return offer;
    for (const Ref<Quest>& quest : getQuestsGivenByNPC(npc)) {
        if (quest->isInProgress()) return startQuest(quest->getID(), playerName, m_dialogParent.get());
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
    if (canStartNewQuest()) return selectQuest(offers, m_dialogParent.get());
    auto dialog = QuestDialogUI::createDialog("maxopen", getQuestsInProgress(), m_playerName);
    dialog->setSpeaker(npc, NpcProperties::getName(npc));
    dialog->listen("stop", this, &QuestManager::onStop);
    return putIntoParent(dialog);
}

QuestManager::Shown QuestManager::sayNothing(int npc) {
    const std::string own = "quest.none." + std::to_string(npc);
    m_dialogQuest = nullptr;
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
    if (!m_dialogParent) return nullptr;
    if (type.empty() && m_dialogQuest) type = dialogTypeOf(*m_dialogQuest);
    if (type.empty()) return nullptr;
    const QuestDialogUI::Subject subject =
        type == "nothing" ? QuestDialogUI::Subject(npc) : QuestDialogUI::Subject(m_dialogQuest);
    auto dialog = QuestDialogUI::createDialog(type, subject, m_playerName, m_npc);
    // It is whom the player tapped who speaks.
    if (m_npc && m_dialogQuest && m_npc != m_dialogQuest->getGiver()) {
        dialog->setSpeaker(m_npc, NpcProperties::getName(m_npc));
    }
    dialog->listen("next", this, &QuestManager::onNext);
    dialog->listen("stop", this, &QuestManager::onStop);
    return putIntoParent(dialog);
}

QuestManager::Shown QuestManager::putIntoParent(const Ref<DisplayObject>& dialog) {
    if (!m_dialogParent) return nullptr;
    m_dialogParent->addChild(dialog);
    dialog->setPosition(0, 0);
    return m_dialog = dialog;
}

QuestManager::Shown QuestManager::startQuest(int id, const std::string& playerName, Container* parent) {
    m_dialogParent = Weak<Container>(parent);
    m_playerName = playerName;
    Quest* quest = getQuest(id);
    if (!quest || !quest->isDetailsAvailable()) return nullptr;
    m_dialogQuest = quest;
    return showDialog();
}

// On the shell's dialog layer, which a world of its own doesn't have.
QuestManager::Shown QuestManager::putOnScreen(const Ref<DisplayObject>& dialog) {
    Container* layer = ShellDialogContainer::getInstance();
    if (!layer) layer = stage2d();
    layer->addChild(dialog);
    return m_dialog = dialog;
}

QuestManager::Shown QuestManager::selectQuest(const Quests& quests, Container* parent) {
    m_dialogParent = Weak<Container>(parent);
    auto menu = make<ChallengeMenu>(quests);
    menu->listen(QuestEvent::START, this, &QuestManager::onStart);
    menu->listen("stop", this, &QuestManager::onStop);
    putOnScreen(menu);
    menu->setPosition({menu->parent()->mouseX(), menu->parent()->mouseY()});
    return menu;
}

QuestManager::Shown QuestManager::selectReward(const Ref<Quest>& quest, Container* parent) {
    if (m_heads && m_heads->visible()) return m_heads->showDetailsForQuest(*quest);
    m_dialogParent = Weak<Container>(parent);
    auto dialog = make<ChallengeReward>(quest);
    dialog->listen(QuestEvent::REWARD, this, &QuestManager::onReward);
    putOnScreen(dialog);
    dialog->setPosition({dialog->parent()->mouseX(), dialog->parent()->mouseY()});
    return dialog;
}

void QuestManager::hideDialog(Shown dialog) {
    if (!dialog) dialog = m_dialog;
    if (!dialog) return;
    if (dialog == m_dialog) m_dialog = nullptr;
    if (auto card = as<QuestCard>(dialog)) {
        card->close();
    } else {
        dialog->removeFromParent();
    }
}

void QuestManager::closeDialogs() {
    if (m_heads) m_heads->close();
}

// --- what dialogs report ---

void QuestManager::onNext() {
    const Shown noted = m_dialog;
    if (!m_dialogQuest) {
        startQuestDialogForNPC(m_npc, m_playerName);
    } else if (m_dialogQuest->isAvailableToStart()) {
        accept();
    } else {
        showDialog();
    }
    hideDialog(noted);
}

void QuestManager::onStart(QuestEvent& event) {
    m_dialogQuest = getQuest(event.getQuestID());
    m_dialog = nullptr;  // it closes itself
    if (m_dialogQuest) accept();
}

void QuestManager::accept() {
    const Ref<Quest> quest = m_dialogQuest;
    quest->setState(Quest::kStateAccepted);
    m_activeQuest = quest;
    quest->setLeg(0);
    dispatchEvent(QuestEvent(QuestEvent::QUEST, 0, quest->getID()));
    m_cache->setActiveQuest(quest->getID());
    if (m_heads) m_heads->setActiveQuest(quest.get());
}

void QuestManager::onReward(QuestEvent& event) {
    relay(event);
    auto dialog = as<ChallengeReward>(m_dialog);
    if (!dialog) return;
    dialog->removeEventListener(QuestEvent::REWARD, {this, &QuestManager::onReward});
    dialog->listen(QuestEvent::START, this, &QuestManager::onStart);
    dialog->listen("stop", this, &QuestManager::onStop);
    const Quests next = getQuestsAvailableToStartByNPC(dialog->getNPC());
    dialog->waitForNewQuests(next.empty() ? kWaitWithout : kWaitWithQuests, next);
}

// --- the heads beside the room ---

void QuestManager::showQuestHeads(bool fVisible) {
    if (!m_heads) return;
    const Player* me = Pcache::playerMe();
    if (me && UIFlag::HideQuestHeads.fEnabledForPlayer(*me)) fVisible = false;
    if (m_world.getRoom() && !m_world.getRoom()->isQuestHeadsEnabled()) fVisible = false;
    m_heads->setVisible(fVisible);
    QuestHint::setEnabledForReward(!fVisible);
}

void QuestManager::showQuestDetails(int questID) {
    Quest* quest = m_cache->getQuest(questID);
    if (m_heads && quest && quest->hasDetails() && quest->isInProgress()) m_heads->showDetailsForQuest(*quest);
}

}  // namespace zantalia
