#include "client/avatar/WorldPerson.h"
#include "client/core/helpers/SystemLink.h"
#include "client/diag/Output.h"
#include "client/model/Kearnitem.h"
#include "client/model/Pcache.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/NpcManager.h"
#include "client/quests/QuestStatus.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"

namespace zantalia {

static constexpr int kIntroSeen = 16;  // of the player's flags of what he has seen

void WorldMessageHandler::setQuestIntroSeen() {
    Player* me = Pcache::playerMe();
    if (!me || (me->uiVisible & kIntroSeen)) return;
    me->uiVisible |= kIntroSeen;
    world_.getShellInterface().sendToServerFromShell(
        *messageWith(MsgTag::kTagMessageSetProperty, SetProperty{.uiVisible = me->uiVisible}));
}

void WorldMessageHandler::requestAvailableQuests() {
    ask(MsgTag::kTagMessageAvailableQuests);
}

void WorldMessageHandler::requestQuestDetails(std::int32_t quest) {
    ask(MsgTag::kTagMessageQuestDetails, QuestDetails(quest));
}

void WorldMessageHandler::requestQuestAction(std::int32_t npc, std::int32_t quest, const std::string& action,
                                             std::int32_t reward) {
    static constexpr std::string_view kActions[] = {"quest", "delete", "active", "reward"};
    if (quest == 0) throw std::invalid_argument("INVALID QUEST ID");
    auto found = std::find(std::begin(kActions), std::end(kActions), action);
    if (found == std::end(kActions)) return Output::error("invalid quest action " + action);
    Ref<Message> message = createMessage(MsgTag::kTagMessageQuestAction);
    MessageBody& body = message->createChild(Tag::kTagQuest);
    body.addInteger(Tag::kTagID, quest);
    body.addInteger(Tag::kTagUser, npc);
    body.addInteger(Tag::kTagAction, found - std::begin(kActions) + 1);
    body.addInteger(Tag::kTagReward, action == "reward" ? reward : 0);
    sendMessage(*message);
}

void WorldMessageHandler::sendQuestEvent(const std::string& action, const std::string& details) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageQuestEvent);
    message->addString(Tag::kTagAction, action);
    if (!details.empty()) message->addString(Tag::kTagDetails, details);
    sendMessage(*message);
}

void WorldMessageHandler::requestQuestStatus(bool fAll, int start, int max) {
    ask(MsgTag::kTagMessageQuestStatus, QuestStatusWish(fAll, start, max));
}

void WorldMessageHandler::earnMiniquestItem(std::int32_t item) {
    earnItem(item, Kearnitem::MiniQuest);
}

void WorldMessageHandler::addMiniquestTab(const std::string& url, const std::string& name) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->miniQuestItem(url, name);
}
void WorldMessageHandler::removeMiniquestTab() {
    addMiniquestTab({}, {});
}

// --- what the server says ---

// Known by its number, a quest waits for its details.
Quest* WorldMessageHandler::ensureQuest(std::int32_t id, std::int32_t giver) {
    QuestManager& quests = *world_.getQuestManager();
    if (!quests.hasQuest(id)) quests.addQuest(runtime::make<Quest>(id, giver));
    Quest* quest = quests.getQuest(id);
    if (!quest->isDetailsAvailable()) requestQuestDetails(id);
    return quest;
}

void WorldMessageHandler::receivedAvailableQuests(const MessageBody& body) {
    if (!world_.getMe() || !world_.getQuestManager()) return;
    std::int32_t giver = 0;
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kTagAvailable) {
            giver = child->getInteger(Tag::kTagUser);
        } else if (child->getTag() == Tag::kTagQuest) {
            ensureQuest(child->getInteger(Tag::kTagID), giver)->setState(Quest::kStateAvailable);
        } else if (child->getTag() == Tag::kDBQuestStatus) {
            const bool fDue = child->getInteger(Tag::kDBStatus) == QuestStatus::kAchieved;
            ensureQuest(child->getInteger(Tag::kDBQuestID), 0)
                ->setState(fDue ? Quest::kStateComplete : Quest::kStateInProgress);
        }
    }
    world_.updateNPCMarkers();  // what he gave up is offered again
    requestQuestStatus();
}

void WorldMessageHandler::receivedQuestDetails(const MessageBody& body) {
    QuestManager* quests = world_.getQuestManager();
    if (!quests) return;
    for (const MessageBody* child : body.children()) {
        const Ref<Quest> quest = quests->readQuestDetails(*child);
        if (quests->isActiveQuest(quest->getID())) SystemLink::navigateTo("questhint/" + quest->getHint());
    }
    QuestReward::cacheRewardItems();
    world_.updateNPCMarkers();
    if (world_.getNpcManager()) world_.getNpcManager()->showIntro();  // it waits for the first quest
}

void WorldMessageHandler::receivedQuestEvent(const MessageBody& body) {
    if (!world_.getQuestManager()) return;
    world_.getQuestManager()->readQuestEvent(body);
    const int action = body.getInteger(Tag::kTagAction);
    if (action == QuestAction::kCompleted) requestAvailableQuests();
    if (action >= QuestAction::kCompletedExceptReward) world_.updateNPCMarkers();
}

void WorldMessageHandler::receivedQuestStatus(Message& message) {
    QuestManager* quests = world_.getQuestManager();
    // Pages of the profile ask for achievements in the same words; their requests carry a source.
    if (!quests || message.getSender()) return;
    const MessageBody& body = message.getBody();
    for (const MessageBody* child : body.children()) {
        if (child->getInteger(Tag::kDBStatus) == QuestStatus::kCompleted) continue;
        ensureQuest(child->getInteger(Tag::kDBQuestID), 0);
        quests->setQuestStatus(*child);
    }
    const int active = body.getInteger(Tag::kDBActiveQuest);
    if (active == 0) return;
    quests->setActiveQuest(active);
    const Quest* quest = quests->getQuest(active);
    if (quest && quest->isDetailsAvailable()) SystemLink::navigateTo("questhint/" + quest->getHint());
}

void WorldMessageHandler::receivedHelper(const MessageBody& body) {
    for (const MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kTagHelper || !child->hasChildren() || !world_.getNpcManager()) continue;
        auto help = runtime::make<NpcHelper>();
        help->readFromMessage(*child);
        world_.getNpcManager()->addHelp(help);
    }
}

void WorldMessageHandler::receivedAvatarNameOK(const MessageBody& body) {
    if (!world_.getNpcManager()) return;
    world_.getNpcManager()->receivedAvatarNameOK(body.getInteger(Tag::kTagStatus), body.getString(Tag::kTagName),
                                                 body.getString(Tag::kTagText));
}

}  // namespace zantalia
