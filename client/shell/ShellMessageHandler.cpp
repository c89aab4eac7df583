#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ConnectionNotice.h"

#include "client/boot/Kenv.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/model/CacheFriends.h"
#include "client/model/GroupInvite.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/MessageTable.h"
#include "client/shell/Places.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/signin/Startup.h"

namespace zantalia {

ShellMessageHandler::ShellMessageHandler(Shell& shell, Accepted onAccepted, const std::string& sessionID, int privateID)
    : InfoMessageHandler(nullptr, std::move(onAccepted), sessionID), shell_(shell), privateID_(privateID) {
    inboxTimer_ =
        runtime::make<runtime::Timer>(kFirstInboxCheck, 1, runtime::Listener(this, &ShellMessageHandler::checkInbox));
    Startup::resetHostURL();
}

ShellMessageHandler::~ShellMessageHandler() = default;

// --- the connection ---

void ShellMessageHandler::connect() {
    fAllowAutoReconnect = true;  // until he is in a place that forbids it
    Startup::Needs needs;
    needs.onLoadComplete = {this, &ShellMessageHandler::onConfigFilesLoaded};
    needs.placeID = Places::getPlaceID(shell_.getWorld().getStartRoom());
    needs.ownerID = shell_.getWorld().getStartRoomOwner();
    startup_ = runtime::make<Startup>(this, needs);
}

void ShellMessageHandler::onConfigFilesLoaded() {
    if (ShellSettings::getInstance()) ShellSettings::getInstance()->readFromHostXML(Startup::getHostXML());
}

void ShellMessageHandler::close() {
    if (comeBack_) comeBack_->cancel();
    inboxTimer_->stop();
    shell_.getWorld().disconnect();
    MessageHandler::close();
    startup_.reset();
    Startup::reset();
}

void ShellMessageHandler::sendInitializeMessage() {
    Handshake hello = handshake();
    hello.fMaster = true;
    hello.before = Long::from64(Deeds::programBefore());
    hello.privateID = std::max(privateID_, 0);
    hello.wish.group = groupUserID_;
    if (playerLocation_) hello.wish.party = playerLocation_->getPartyID();
    hello.wish.environment = Kenv::current().toString();
    hello.wish.host = Startup::getHost();
    hello.wish.port = Startup::getPort();
    report(MsgTag::kTagMessageInitializeConnection, hello);
}

void ShellMessageHandler::acceptedBy(const Welcome& news) {
    if (news.userid) userID_ = news.userid;
    if (userID_ == 0) throw std::runtime_error("Invalid User ID");
    fAccepted_ = true;
    ConnectionNotice::hide();
    getSocket()->listen(SocketEvent::RECEIVE, this, &ShellMessageHandler::tellFeatures);
    fSendingQueue_ = true;
    const Deeds::Sending sending(Deeds::Kind::Lasting);
    for (const Ref<Message>& message : Deeds::unheard(ClientSocket::kTypeInfo, news.last)) sendMessage(*message);
    fSendingQueue_ = false;
}

bool ShellMessageHandler::sendMessage(Message& message) {
    if (getSocket() && getSocket()->isConnected()) return InfoMessageHandler::sendMessage(message);
    hold(message);
    return true;
}

// The screen shows what it does already.
void ShellMessageHandler::hold(Message& deed) {
    Deeds::hold(ClientSocket::kTypeInfo, deed);
    sentMessage(deed);
}

void ShellMessageHandler::onClose() {
    // While it is being made, the start-up sequence tries again.
    if (std::exchange(fAccepted_, false)) lost(false);
}

void ShellMessageHandler::disconnect(bool fPlayerIsBooted) {
    clearLastError();
    fAccepted_ = false;
    if (getSocket()) getSocket()->close();
    lost(fPlayerIsBooted);
}

void ShellMessageHandler::lost(bool fReload) {
    bool fRefused = !getLastError().empty();
    if (fRefused || --reconnectCount_ <= 0 || !fAllowAutoReconnect) {
        ConnectionNotice::hide();  // a dialog tells more
        MessageHandlerCaches::giveUp();
        return ErrorReporter::disconnectError(getLastError());
    }
    if (!fReload) ConnectionNotice::show();  // whoever is sent away is told why
    if (comeBack_) comeBack_->cancel();
    comeBack_ = Delayer::call(kCloseWait, {this, [this, fReload] { doReconnect(fReload); }});
}

void ShellMessageHandler::doReconnect(bool fReload) {
    shell_.getWorld().disconnect();
    reconnect(fReload);
    shell_.getWorld().reconnect(fReload);
}

void ShellMessageHandler::reconnect(bool fChangeServer) {
    fAccepted_ = false;
    if (startup_) startup_->reconnect(fChangeServer);
}

void ShellMessageHandler::receivedReconnect(const TextNews& news) {
    if (--reconnectCount_ < 0) {
        getSocket()->quit();
        return ErrorReporter::disconnectError(news.text);
    }
    fAccepted_ = false;
    getSocket()->close();
    if (comeBack_) comeBack_->cancel();
    comeBack_ = Delayer::call(kReconnectTime, {this, [this] { reconnect(); }});
}

// --- other servers ---

void ShellMessageHandler::groupReconnect(const GroupNews& group) {
    groupUserID_ = group.userid;
    server_ = group.server;
    reconnect(true);
}

void ShellMessageHandler::gotoReconnect(const PlayerLocation& location) {
    if (location.getServerID() == 0) throw std::invalid_argument("gotoReconnect Invalid Server ID");
    playerLocation_ = location;
    const int place = location.getPlaceID(), server = location.getServerID();
    keep(MsgTag::kTagMessageGoToServer, place > 0 ? GoToServer{.place = place} : GoToServer{.server = server});
}

void ShellMessageHandler::forgetReconnect() {
    if (playerLocation_) playerLocation_->resetServerID();
}

void ShellMessageHandler::receivedGoToServer(const GoToServer& news) {
    if (!playerLocation_) return Output::trace("ERROR: no player location object?");
    if (news.server != playerLocation_->getServerID()) return Output::trace("ERROR: serverID mismatch");
    if (!news.fOnline) {
        // Asked for again, it would give the same answer without end.
        playerLocation_.reset();
        shell_.showPopup(LS("shell.placeunavailable.title"), LS("shell.placeunavailable.body"));
        return;
    }
    playerLocation_->resetServerID();
    server_ = news.server;
    bool fOnTheWay = shell_.gotoPlayerLocation(PlayerLocation(*playerLocation_), true);
    reconnect(true);
    // Where he may not go, he stays in his room; but on the same server as this connection.
    if (!fOnTheWay) shell_.getWorld().reconnect(true);
}

// --- messages ---

bool ShellMessageHandler::receivedMessage(Message& message) {
    if (traceMessageChildren_ && SpriteOutput::enabled()) {
        for (const MessageBody* child : message.children()) Output::trace(child->toDebugString());
    }
    if (message.getTag() == MsgTag::kTagMessageAcceptedConnection) acceptedBy(readRecord<Welcome>(message));
    if (InfoMessageHandler::receivedMessage(message)) {
        // The caches have started by now. Many parts wait for the player's own record and ask for nothing themselves.
        if (message.getTag() == MsgTag::kTagMessageAcceptedConnection) Pcache::ensurePlayer({userID_}, nullptr, true);
        return true;
    }
    bool fHandled = handleMessage(message);
    shell_.getWorld().receivedByShell(message);
    return fHandled;
}

// By now every handler of the connection has had the message.
void ShellMessageHandler::tellFeatures(SocketEvent& event) { ServerNews::tell(shell_, *event.msg()); }

void ShellMessageHandler::sentMessage(Message& message) {
    if (fSendingQueue_) return;
    if (message.getTag() == MsgTag::kTagMessageDropFriend) {
        CacheFriends::dropFriend(readRecord<DropFriend>(message).friendid);
    } else if (message.getTag() == MsgTag::kTagMessageBlockRequest) {
        const auto block = readRecord<UserStatus>(message);
        shell_.blockUser(block.userid, block.fStatus);
    } else if (message.getTag() == MsgTag::kTagMessageSetProperty) {
        const auto changed = readRecord<SetProperty>(message);
        if (changed.flags && Pcache::playerMe()) {
            Pcache::playerMe()->flags = *changed.flags;
            shell_.updatePlayer();
        }
        if (changed.locale) shell_.changeLocale(*changed.locale);
    }
}

bool ShellMessageHandler::handleMessage(Message& message) {
    using H = ShellMessageHandler;
    static const MessageTable<H> table = {
        {MsgTag::kTagMessageChat, &H::receivedChat},
        {MsgTag::kTagMessageGameChat, &H::receivedGameChat},
        {MsgTag::kTagMessagePeopleStatus, &H::receivedPeople},
        {MsgTag::kTagMessageGamePeople, &H::receivedPeople},
        {MsgTag::kTagMessageBoardState, &H::receivedBoardState},
        {MsgTag::kTagMessageRoomActivity, &H::receivedBoardState},
        {MsgTag::kTagMessagePowerball, &H::receivedToken},
        {MsgTag::kTagMessagePlayerInfo, &H::receivedPlayerInfo},
        {MsgTag::kTagMessageFriends, &H::receivedFriends},
        {MsgTag::kTagMessageSpin, &H::receivedSpin},
        {MsgTag::kTagMessageCharacterDetail, &H::receivedCharacterDetail},
        {MsgTag::kTagMessageMyDetails, &H::receivedMyDetails},
        {MsgTag::kTagMessageRelationship, &H::receivedRelationship},
        {MsgTag::kTagMessageReconnect, &H::receivedReconnect},
        {MsgTag::kTagMessageTownStatus, &H::receivedTownStatus},
        {MsgTag::kTagMessageBuyItems, &H::receivedPurchase},
        {MsgTag::kTagMessageBuyMarketItem, &H::receivedPurchase},
        {MsgTag::kTagMessagePlatinumStoreBuy, &H::receivedPurchase},
        {MsgTag::kTagMessageBuyCharm, &H::receivedPurchase},
        {MsgTag::kTagMessageComments, &H::receivedComments},
        {MsgTag::kTagMessageInbox, &H::receivedInbox},
        {MsgTag::kTagMessageUserEventList, &H::receivedEvents},
        {MsgTag::kTagMessageWhisperChat, &H::receivedWhisperChat},
        {MsgTag::kTagMessagePing, &H::receivedPing},
        {MsgTag::kTagMessageInvite, &H::receivedInvite},
        {MsgTag::kTagMessageGroup, &H::receivedGroup},
        {MsgTag::kTagMessageJoinReply, &H::receivedJoinReply},
        {MsgTag::kTagMessageAFK, &H::receivedNothing},
        {MsgTag::kTagMessageBlocked, &H::receivedBlocked},
        {MsgTag::kTagMessageQuestEvent, &H::receivedQuestEvent},
        {MsgTag::kTagMessageEarnItem, &H::receivedEarnItem},
        {MsgTag::kTagMessageOnOffline, &H::receivedOnOffline},
        {MsgTag::kTagMessageNotification, &H::receivedNotification},
        {MsgTag::kTagMessageForceDisconnect, &H::receivedForceDisconnect},
        {MsgTag::kTagMessageGoToServer, &H::receivedGoToServer},
        {MsgTag::kTagMessageGetLocationReply, &H::receivedLocation},
        {MsgTag::kTagMessageVotingContestStatus, &H::receivedContestStatus},
        {MsgTag::kTagMessageGetContests, &H::receivedGetContests},
        {MsgTag::kTagMessageBootFlag, &H::receivedBootFlag},
        {MsgTag::kTagMessageLevelUp, &H::receivedLevelUp},
        {MsgTag::kTagMessageToast, &H::receivedToast},
        {MsgTag::kTagMessageReportMe, &H::receivedReportMe},
        {MsgTag::kTagMessageCrewAdmin, &H::receivedCrewAdmin},
        {MsgTag::kTagMessageJoinCrew, &H::receivedJoinCrew},
        {MsgTag::kTagMessageAcceptCrew, &H::receivedAcceptCrew},
        {MsgTag::kTagMessageLeaveCrew, &H::receivedLeaveCrew},
        {MsgTag::kTagMessageMultiplayerGames, &H::receivedMultiplayerGames},
        {MsgTag::kTagMessageAdProviders, &H::receivedCountry},
        {MsgTag::kTagMessageICanHelp, &H::receivedICanHelp},
        {MsgTag::kTagMessageHelpMe, &H::receivedHelpMe},
        {MsgTag::kTagMessageGetNumberUnreadComments, &H::receivedNumberUnreadComments},
        {MsgTag::kTagMessageGetSystemInfo, &H::receivedSystemInfo},
        {MsgTag::kTagMessageGetActiveABTests, &H::receivedABTests},
        {MsgTag::kTagMessageGetGoldenKey, &H::receivedGoldenKey},
        {MsgTag::kTagMessageClaimGoldenKeyPrize, &H::receivedGoldenKeyPrize},
        {MsgTag::kTagMessageLeaveGroup, &H::receivedLeaveGroup},
        {MsgTag::kTagMessageCountryLookup, &H::receivedCountry},
        {MsgTag::kTagMessageFollowMe, &H::receivedFollowMe},
        {MsgTag::kTagMessageGetUnlockedPlaces, &H::receivedUnlockedPlaces},
        {MsgTag::kTagMessageHasUnlocked, &H::receivedHasUnlocked},
        {MsgTag::kTagMessagePartialInventory, &H::receivedPartialInventory},
        {MsgTag::kTagMessageInstantFriendAsk, &H::receivedInstantFriendAsk},
        {MsgTag::kTagMessageInstantFriendResponse, &H::receivedInstantFriendResponse},
        {MsgTag::kTagMessageFriendToastNotification, &H::receivedFriendToast},
        {MsgTag::kTagMessageRoomFull, &H::receivedRoomFull},
    };
    shell_.getUI().chatModuleHandleMessage(message);
    return table.hand(*this, message);
}

}  // namespace zantalia
