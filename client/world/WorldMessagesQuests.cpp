#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/protocol/MsgSource.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldShellInterface.h"

namespace zantalia {

static constexpr int kIntroSeen = 16;  // of the player's flags of what he has seen

void WorldMessageHandler::setQuestIntroSeen() {
    Player* me = Pcache::playerMe();
    if (!me || (me->uiVisible & kIntroSeen)) return;
    me->uiVisible |= kIntroSeen;
    Ref<Message> message = createMessage(MsgTag::kTagMessageSetProperty);
    message->addInteger(Tag::kDBUIVisible, me->uiVisible);
    world_.getShellInterface().sendToServerFromShell(*message);
}

void WorldMessageHandler::requestAvailableQuests() {
    sendMessage(*createMessage(MsgTag::kTagMessageAvailableQuests));
}

void WorldMessageHandler::requestQuestDetails(std::int32_t quest) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageQuestDetails);
    message->addInteger(Tag::kTagID, quest);
    sendMessage(*message);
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
    Ref<Message> message = createMessage(MsgTag::kTagMessageQuestStatus);
    message->addBoolean(Tag::kTagTotal, fAll);
    message->addInteger(Tag::kTagStart, start);
    message->addInteger(Tag::kTagSize, max);
    sendMessage(*message);
}

void WorldMessageHandler::earnMiniquestItem(std::int32_t item) {
    static constexpr int miniquest = 3;
    earnItem(item, miniquest);
}

void WorldMessageHandler::addMiniquestTab(const std::string& url, const std::string& name) {
    if (ShellCommands* shell = ShellConnection::shell()) shell->miniQuestItem(url, name);
}
void WorldMessageHandler::removeMiniquestTab() {
    addMiniquestTab({}, {});
}

}  // namespace zantalia
