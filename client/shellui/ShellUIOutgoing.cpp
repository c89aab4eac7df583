// What the player says and does with the bars.
#include "client/model/ActionItemCache.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

bool MovesVeskThrottle::shouldDisableVeskForMoves() {
    if (Clock::now() < last_ + kEarnsAgainAfter) return true;
    last_ = Clock::now();
    return false;
}

bool ShellUIMessageHandler::send(MsgTag kind, const Write& write) {
    Ref<Message> message = createMessage(kind);
    if (write) write(*message);
    return sendMessage(*message);
}

void ShellUIMessageHandler::ask(MsgTag kind, const Write& write) {
    Ref<Message> message = createMessage(kind);
    if (write) write(*message);
    MessageHandler::ask(*message);
}

void ShellUIMessageHandler::sendToTown(MsgTag kind, const Write& write) {
    Ref<Message> message = createMessage(kind);
    write(*message);
    m_ui.getWorld().sendToWorld(*message);
}

// --- words ---

void ShellUIMessageHandler::sendChat(const std::string& chat, const std::string& format) {
    sendToTown(MsgTag::kTagMessageChat, [&](Message& message) {
        message.addInteger(Tag::kTagUser, ShellPlayers::useridMe());
        message.addString(Tag::kTagText, chat);
        message.addString(Tag::kTagFormat, format);
    });
}

void ShellUIMessageHandler::sendWhisperChat(int useridTo, const std::string& chat, bool fHelp, bool fWhisperChatOpen) {
    send(MsgTag::kTagMessageWhisperChat, [&](Message& message) {
        message.addInteger(Tag::kTagUser, useridTo);
        message.addString(Tag::kTagText, chat);
        message.addBoolean(Tag::kTagHelp, fHelp);
        message.addInteger(Tag::kDBState, int(fWhisperChatOpen));
    });
}

void ShellUIMessageHandler::sendGroupChat(const std::string& chat, bool fHelp, bool fWhisperChatOpen) {
    send(MsgTag::kTagMessageSendGroupChat, [&](Message& message) {
        message.addInteger(Tag::kTagUser, ShellPlayers::useridMe());
        message.addString(Tag::kTagText, chat);
        message.addBoolean(Tag::kTagHelp, fHelp);
        message.addInteger(Tag::kDBState, int(fWhisperChatOpen));
    });
}

// --- action bar ---

void ShellUIMessageHandler::requestItemInfo(const std::vector<int>& rgitemid) {
    ask(MsgTag::kTagMessageItemInfo, [&](Message& message) {
        message.addInteger(Tag::kTagSource, MsgSource::kSourceShell);
        message.addInteger(Tag::kTagFields, 2);
        for (int itemid : rgitemid) message.createChild(Tag::kTagItem).addInteger(Tag::kTagID, itemid);
    });
}

void ShellUIMessageHandler::requestStackables() {
    ask(MsgTag::kTagMessageGetStackables);
}

void ShellUIMessageHandler::requestAnimations() {
    ask(MsgTag::kTagMessageAnimations, [](Message& message) {
        message.addInteger(Tag::kTagUser, ShellPlayers::useridMe());
        message.addString(Tag::kTagFields, "animation");
    });
}

void ShellUIMessageHandler::earnItem(int itemid) {
    sendToTown(MsgTag::kTagMessageEarnItem, [=](Message& message) { message.addInteger(Tag::kTagItem, itemid); });
}

bool ShellUIMessageHandler::buyItem(int itemid, int count) {
    ActionItem* offer = ActionItemCache::getCachedItem(itemid);
    if (!offer || (offer->getItem()->getBuyPriceCoins() <= 0 && offer->getItem()->getBuyPriceGems() <= 0)) return false;
    m_itemBought = itemid;
    return send(MsgTag::kTagMessageBuyItems, [=](Message& message) {
        message.addInteger(Tag::kTagSource, MsgSource::kSourceShell);
        message.addInteger(Tag::kTagGift, 0);
        message.addInteger(Tag::kTagMethod, 2);
        MessageBody& item = message.createChild(Tag::kDBItems);
        item.addInteger(Tag::kDBItemID, itemid);
        item.addInteger(Tag::kDBCount, count);
    });
}

void ShellUIMessageHandler::useItem(int itemid) {
    send(MsgTag::kTagMessageTriggerItem, [=](Message& message) { message.addInteger(Tag::kTagItem, itemid); });
}

void ShellUIMessageHandler::requestStartAnimation(const std::string& animation) {
    sendToTown(MsgTag::kTagMessageStartAnimation, [&](Message& message) {
        message.addInteger(Tag::kTagUser, ShellPlayers::useridMe());
        if (!animation.empty()) message.addString(Tag::kTagAnimation, animation);
        message.addBoolean(Tag::kTagCommand, true);
        if (!m_movesThrottle.shouldDisableVeskForMoves()) message.addString(Tag::kTagType, "vesk");
    });
}

// --- himself and others ---

void ShellUIMessageHandler::requestCollections() {
    ask(MsgTag::kTagMessageCollections,
        [](Message& message) { message.addInteger(Tag::kTagUser, ShellPlayers::useridMe()); });
}

void ShellUIMessageHandler::leaveGroup() {
    send(MsgTag::kTagMessageLeaveGroup);
}

void ShellUIMessageHandler::replyToGroupInvite(const GroupInvite& invite, bool fAccept) {
    Ref<Message> reply = invite.createReplyMessage(fAccept);
    sendMessage(*reply);
}

void ShellUIMessageHandler::setPropertyFlag(int bit, bool fOn) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    std::uint32_t flags = fOn ? me->flags | 1u << bit : me->flags & ~(1u << bit);
    send(MsgTag::kTagMessageSetProperty, [=](Message& message) { message.addInteger(Tag::kDBFlags, flags); });
}

void ShellUIMessageHandler::setUIVisible(std::uint32_t flags) {
    send(MsgTag::kTagMessageSetProperty, [=](Message& message) { message.addInteger(Tag::kDBUIVisible, flags); });
}

void ShellUIMessageHandler::requestJackpotStatus() {
    ask(MsgTag::kTagMessageJackpotStatus);
}

// --- live help ---

void ShellUIMessageHandler::sendICanHelp() {
    send(MsgTag::kTagMessageICanHelp);
}

// The server learns that he helps, and everybody in the room sees it.
void ShellUIMessageHandler::sendPlayerOfferingHelp(bool fOn) {
    ShellPlayers::getMyState().m_isHelper = fOn;
    send(MsgTag::kTagMessagePlayerOfferingHelp, [=](Message& message) { message.addBoolean(Tag::kTagOpen, fOn); });
    sendToTown(MsgTag::kTagMessageEcho, [=](Message& message) {
        message.addInteger(Tag::kTagUser, ShellPlayers::useridMe());
        message.addString(Tag::kTagText, "helper");
        message.addBoolean(Tag::kTagStatus, fOn);
    });
}

void ShellUIMessageHandler::sendFinishHelp(int useridHelper, int useridHelpee, bool fHelped) {
    send(MsgTag::kTagMessageFinishHelping, [=](Message& message) {
        message.addInteger(Tag::kTagHelper, useridHelper);
        message.addInteger(Tag::kTagUser, useridHelpee);
        message.addBoolean(Tag::kTagHelp, fHelped);
    });
}

}  // namespace zantalia
