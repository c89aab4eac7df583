/*
 * Sends the player's quest wishes and works the server's answers into the quest manager, the NPC
 * markers and the quest hint. The list of available quests starts a round: it creates the quests
 * not known yet, asks for their details and then for the progress. Details and progress may come
 * in either order, and whichever is last brings up the hint of the active quest. A completed quest
 * starts the next round. Without a quest manager the quest answers are dropped.
 */
#include "client/avatar/WorldPerson.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/model/Kearnitem.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/NpcManager.h"
#include "client/quests/QuestMessages.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"

namespace zantalia {

void WorldMessageHandler::setQuestIntroSeen() {
    Player* me = Pcache::playerMe();
    if (!me || UIFlag::ZorIntro.fEnabledForPlayer(*me)) return;
    // Set before the message is built, since the message carries the whole uiVisible mask and not
    // just this bit. The test above then keeps a second call from sending it again.
    me->uiVisible |= UIFlag::ZorIntro.mask();
    world_.getShellInterface().sendToServerFromShell(
        *messageWith(MsgTag::kTagMessageSetProperty, SetProperty{.uiVisible = me->uiVisible}));
}

void WorldMessageHandler::requestAvailableQuests() { ask(MsgTag::kTagMessageAvailableQuests); }

void WorldMessageHandler::requestQuestDetails(int quest) { ask(MsgTag::kTagMessageQuestDetails, QuestDetails(quest)); }

void WorldMessageHandler::requestQuestAction(int npc, int quest, const std::string& action, int reward) {
    // The order matters, as a word's place is added to kAccept to make the wish. "quest" at 0
    // gives kAccept itself, "delete" at 1 gives kAccept + 1; a word put in between would shift
    // those after it.
    static constexpr std::string_view kActions[] = {"quest", "delete", "active", "reward"};
    // Quest 0 is thrown back at the caller, while an unknown action is only logged and nothing is
    // sent.
    if (quest == 0) throw std::invalid_argument("INVALID QUEST ID");
    auto found = std::find(std::begin(kActions), std::end(kActions), action);
    if (found == std::end(kActions)) return Output::error("invalid quest action " + action);
    const int wish = int(found - std::begin(kActions)) + QuestWish::kAccept;
    keep(MsgTag::kTagMessageQuestAction, QuestWishes{{quest, npc, wish, wish == QuestWish::kReward ? reward : 0}});
}

void WorldMessageHandler::sendQuestEvent(const std::string& action, const std::string& details) {
    keep(MsgTag::kTagMessageQuestEvent, QuestDeed{action, details});
}

void WorldMessageHandler::requestQuestStatus() {
    ask(MsgTag::kTagMessageQuestStatus, QuestProgressWish{.start = 0, .count = 100});
}

void WorldMessageHandler::earnMiniquestItem(int item) { earnItem(item, Kearnitem::MiniQuest); }

void WorldMessageHandler::addMiniquestTab(const std::string& url, const std::string& name) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->miniQuestItem(url, name);
}
void WorldMessageHandler::removeMiniquestTab() { addMiniquestTab({}, {}); }

// --- what the server says ---

// Known by its number, a quest waits for its details.
Quest* WorldMessageHandler::ensureQuest(int id, int giver) {
    // Callers must have checked that there is a quest manager. The giver counts only for a quest
    // that is new here; for a known one it is ignored.
    QuestManager& quests = *world_.getQuestManager();
    if (!quests.hasQuest(id)) quests.addQuest(runtime::make<Quest>(id, giver));
    Quest* quest = quests.getQuest(id);
    if (!quest->isDetailsAvailable()) requestQuestDetails(id);
    return quest;
}

void WorldMessageHandler::receivedAvailableQuests(const QuestOffers& offers) {
    if (!world_.getMe() || !world_.getQuestManager()) return;
    int giver = 0;
    for (const QuestOffer& one : offers.all) {
        // An entry without a giver belongs to the last one named. After giver 7 with quest 12, an
        // entry with giver 0 and quest 13 gives 13 to 7 as well.
        if (one.giver) giver = one.giver;
        if (one.offered) ensureQuest(one.offered, giver)->setState(Quest::kStateAvailable);
        const bool fDue = one.status == QuestStatus::kAchieved;
        // Done after the offer, so if one entry names the same quest twice, the taken state
        // stands.
        if (one.taken) ensureQuest(one.taken, 0)->setState(fDue ? Quest::kStateComplete : Quest::kStateInProgress);
    }
    world_.updateNPCMarkers();  // what he gave up is offered again
    requestQuestStatus();
}

void WorldMessageHandler::receivedQuestDetails(const QuestDescriptions& news) {
    QuestManager* quests = world_.getQuestManager();
    if (!quests) return;
    for (const QuestDescription& told : news.quests) {
        const Ref<Quest> quest = quests->readQuestDetails(told);
        // When the progress came first, it could not show a hint yet, so the active quest's hint
        // is made up for here.
        if (quests->isActiveQuest(quest->getID())) SystemLink::navigateTo("questhint/" + quest->getHint());
    }
    QuestReward::cacheRewardItems();
    world_.updateNPCMarkers();
    if (world_.getNpcManager()) world_.getNpcManager()->showIntro();  // it waits for the first quest
}

void WorldMessageHandler::receivedQuestEvent(const QuestNews& news) {
    QuestManager* quests = world_.getQuestManager();
    if (!quests) return;
    quests->readQuestEvent(news);
    // The list is emptied before its messages go out, so the next event doesn't send them again.
    for (const Ref<Message>& deed : std::exchange(quests->doneEarly, {})) keep(*deed);
    if (news.action == QuestAction::kCompleted) requestAvailableQuests();
    // Relies on the numeric order of the actions: kCompletedExceptReward and whatever is numbered
    // above it change the markers.
    if (news.action >= QuestAction::kCompletedExceptReward) world_.updateNPCMarkers();
}

void WorldMessageHandler::receivedQuestStatus(Message& message) {
    QuestManager* quests = world_.getQuestManager();
    // Pages of the profile ask for achievements in the same words; their requests carry a source.
    if (!quests || message.getSender()) return;
    const auto reply = readRecord<QuestProgressReply>(message);
    for (const QuestProgress& progress : reply.quests) {
        if (progress.status == QuestStatus::kCompleted) continue;
        // The progress may name a quest that no list has brought yet, so it is created before its
        // status is set.
        ensureQuest(progress.id, 0);
        quests->setQuestStatus(progress);
    }
    // With 0 no active quest was named, and the manager keeps the one it has.
    if (reply.active == 0) return;
    quests->setActiveQuest(reply.active);
    const Quest* quest = quests->getQuest(reply.active);
    if (quest && quest->isDetailsAvailable()) SystemLink::navigateTo("questhint/" + quest->getHint());
}

void WorldMessageHandler::receivedHelper(const NpcHelpers& helpers) {
    if (!world_.getNpcManager()) return;
    for (const NpcHelperRecord& one : helpers.all) {
        if (!one.sets.empty()) world_.getNpcManager()->addHelp(runtime::make<NpcHelper>(one));
    }
}

void WorldMessageHandler::receivedAvatarNameOK(const AvatarNameReply& reply) {
    if (world_.getNpcManager()) {
        world_.getNpcManager()->receivedAvatarNameOK(reply.kserror.code(), reply.other, reply.text);
    }
}

}  // namespace zantalia
