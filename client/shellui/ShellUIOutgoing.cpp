// What the player says and does with the bars.
#include "client/model/ActionItemCache.h"
#include "client/model/GroupInvite.h"
#include "client/model/Pcache.h"
#include "client/model/RoomMessages.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"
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

// --- words ---

void ShellUIMessageHandler::sendChat(const std::string& chat, const std::string& format) {
    ui_.getWorld().town().keep(MsgTag::kTagMessageChat, RoomChat{ShellPlayers::useridMe(), chat, format});
}

void ShellUIMessageHandler::sendWhisperChat(int useridTo, const std::string& chat, bool fHelp, bool fWhisperChatOpen) {
    keep(MsgTag::kTagMessageWhisperChat,
         WhisperChat{.userid = useridTo, .text = chat, .fHelp = fHelp, .open = fWhisperChatOpen});
}

void ShellUIMessageHandler::sendGroupChat(const std::string& chat, bool fHelp, bool fWhisperChatOpen) {
    keep(MsgTag::kTagMessageSendGroupChat,
         WhisperChat{.userid = ShellPlayers::useridMe(), .text = chat, .fHelp = fHelp, .open = fWhisperChatOpen});
}

// --- action bar ---

void ShellUIMessageHandler::requestItemInfo(const std::vector<int>& rgitemid) {
    ItemInfoWish wish{.source = MsgSource::kSourceShell, .which = 2};
    for (int itemid : rgitemid) wish.items.push_back({itemid});
    ask(MsgTag::kTagMessageItemInfo, wish);
}

void ShellUIMessageHandler::requestStackables() { ask(MsgTag::kTagMessageGetStackables); }

void ShellUIMessageHandler::requestAnimations() {
    ask(MsgTag::kTagMessageAnimations, UserFields(ShellPlayers::useridMe(), "animation"));
}

void ShellUIMessageHandler::earnItem(int itemid) {
    ui_.getWorld().town().keep(MsgTag::kTagMessageEarnItem, AboutItem{itemid});
}

bool ShellUIMessageHandler::buyItem(int itemid, int count) {
    ActionItem* offer = ActionItemCache::getCachedItem(itemid);
    if (!offer || (offer->getItem()->getBuyPriceCoins() <= 0 && offer->getItem()->getBuyPriceGems() <= 0)) return false;
    itemBought_ = itemid;
    return send(
        MsgTag::kTagMessageBuyItems,
        BuyItems{.source = MsgSource::kSourceShell, .method = KshoppingMethod::PopupStore, .items = {{itemid, count}}});
}

void ShellUIMessageHandler::useItem(int itemid) { keep(MsgTag::kTagMessageTriggerItem, AboutItem(itemid)); }

void ShellUIMessageHandler::requestStartAnimation(const std::string& animation) {
    if (!ui_.getWorld().town().canSend()) return;
    const bool fVesk = !movesThrottle_.shouldDisableVeskForMoves();
    ui_.getWorld().town().keep(
        MsgTag::kTagMessageStartAnimation, PlayMove{ShellPlayers::useridMe(), animation, true, fVesk ? "vesk" : ""});
}

// --- himself and others ---

void ShellUIMessageHandler::requestCollections() {
    ask(MsgTag::kTagMessageCollections, AboutUser(ShellPlayers::useridMe()));
}

void ShellUIMessageHandler::leaveGroup() { keep(MsgTag::kTagMessageLeaveGroup); }

void ShellUIMessageHandler::setPropertyFlag(int bit, bool fOn) {
    Player* me = Pcache::playerMe();
    if (!me) return;
    std::uint32_t flags = fOn ? me->flags | 1u << bit : me->flags & ~(1u << bit);
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.flags = flags});
}

void ShellUIMessageHandler::setUIVisible(std::uint32_t flags) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.uiVisible = flags});
}

void ShellUIMessageHandler::requestJackpotStatus() { ask(MsgTag::kTagMessageJackpotStatus); }

// --- live help ---

bool ShellUIMessageHandler::sendICanHelp() { return send(MsgTag::kTagMessageICanHelp); }

// The server learns that he helps, and everybody in the room sees it.
void ShellUIMessageHandler::sendPlayerOfferingHelp(bool fOn) {
    ShellPlayers::getMyState().isHelper = fOn;
    keep(MsgTag::kTagMessagePlayerOfferingHelp, PlayerOfferingHelp(fOn));
    ui_.getWorld().town().keep(
        MsgTag::kTagMessageEcho, Echo{.userid = ShellPlayers::useridMe(), .text = "helper", .fOn = fOn});
}

void ShellUIMessageHandler::sendFinishHelp(int useridHelper, int useridHelpee, bool fHelped) {
    keep(MsgTag::kTagMessageFinishHelping, FinishHelping(useridHelper, useridHelpee, fHelped));
}

}  // namespace zantalia
