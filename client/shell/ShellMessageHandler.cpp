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
    : InfoMessageHandler(nullptr, std::move(onAccepted), sessionID), m_shell(shell), m_privateID(privateID) {
    m_inboxTimer =
        runtime::make<runtime::Timer>(kFirstInboxCheck, 1, runtime::Listener(this, &ShellMessageHandler::checkInbox));
    Startup::resetHostURL();
}

ShellMessageHandler::~ShellMessageHandler() = default;

// --- the connection ---

void ShellMessageHandler::connect() {
    fAllowAutoReconnect = true;  // until he is in a place that forbids it
    Startup::Needs needs;
    needs.onLoadComplete = {this, &ShellMessageHandler::onConfigFilesLoaded};
    needs.placeID = Places::getPlaceID(m_shell.getWorld().getStartRoom());
    needs.ownerID = m_shell.getWorld().getStartRoomOwner();
    m_startup = runtime::make<Startup>(this, needs);
}

void ShellMessageHandler::onConfigFilesLoaded() {
    if (ShellSettings::getInstance()) ShellSettings::getInstance()->readFromHostXML(Startup::getHostXML());
}

void ShellMessageHandler::close() {
    if (m_comeBack) m_comeBack->cancel();
    m_inboxTimer->stop();
    m_shell.getWorld().disconnect();
    MessageHandler::close();
    m_startup.reset();
    Startup::reset();
}

void ShellMessageHandler::sendInitializeMessage() {
    Handshake hello = handshake();
    hello.fMaster = true;
    hello.before = Long::from64(Deeds::programBefore());
    hello.privateID = std::max(m_privateID, 0);
    hello.wish.group = m_groupUserID;
    if (m_playerLocation) hello.wish.party = m_playerLocation->getPartyID();
    hello.wish.environment = Kenv::current().toString();
    hello.wish.host = Startup::getHost();
    hello.wish.port = Startup::getPort();
    report(MsgTag::kTagMessageInitializeConnection, hello);
}

void ShellMessageHandler::acceptedBy(const Welcome& news) {
    if (news.userid) m_userID = news.userid;
    if (m_userID == 0) throw std::runtime_error("Invalid User ID");
    m_fAccepted = true;
    ConnectionNotice::hide();
    getSocket()->listen(SocketEvent::RECEIVE, this, &ShellMessageHandler::tellFeatures);
    m_fSendingQueue = true;
    const Deeds::Sending sending(Deeds::Kind::Lasting);
    for (const Ref<Message>& message : Deeds::unheard(ClientSocket::kTypeInfo, news.last)) sendMessage(*message);
    m_fSendingQueue = false;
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
    if (std::exchange(m_fAccepted, false)) lost(false);
}

void ShellMessageHandler::disconnect(bool fPlayerIsBooted) {
    clearLastError();
    m_fAccepted = false;
    if (getSocket()) getSocket()->close();
    lost(fPlayerIsBooted);
}

void ShellMessageHandler::lost(bool fReload) {
    bool fRefused = !getLastError().empty();
    if (fRefused || --m_reconnectCount <= 0 || !fAllowAutoReconnect) {
        ConnectionNotice::hide();  // a dialog tells more
        MessageHandlerCaches::giveUp();
        return ErrorReporter::disconnectError(getLastError());
    }
    if (!fReload) ConnectionNotice::show();  // whoever is sent away is told why
    if (m_comeBack) m_comeBack->cancel();
    m_comeBack = Delayer::call(kCloseWait, {this, [this, fReload] { doReconnect(fReload); }});
}

void ShellMessageHandler::doReconnect(bool fReload) {
    m_shell.getWorld().disconnect();
    reconnect(fReload);
    m_shell.getWorld().reconnect(fReload);
}

void ShellMessageHandler::reconnect(bool fChangeServer) {
    m_fAccepted = false;
    if (m_startup) m_startup->reconnect(fChangeServer);
}

void ShellMessageHandler::receivedReconnect(const TextNews& news) {
    if (--m_reconnectCount < 0) {
        getSocket()->quit();
        return ErrorReporter::disconnectError(news.text);
    }
    m_fAccepted = false;
    getSocket()->close();
    if (m_comeBack) m_comeBack->cancel();
    m_comeBack = Delayer::call(kReconnectTime, {this, [this] { reconnect(); }});
}

// --- other servers ---

void ShellMessageHandler::groupReconnect(const GroupNews& group) {
    m_groupUserID = group.userid;
    m_server = group.server;
    reconnect(true);
}

void ShellMessageHandler::gotoReconnect(const PlayerLocation& location) {
    if (location.getServerID() == 0) throw std::invalid_argument("gotoReconnect Invalid Server ID");
    m_playerLocation = location;
    const int place = location.getPlaceID(), server = location.getServerID();
    keep(MsgTag::kTagMessageGoToServer, place > 0 ? GoToServer{.place = place} : GoToServer{.server = server});
}

void ShellMessageHandler::forgetReconnect() {
    if (m_playerLocation) m_playerLocation->resetServerID();
}

void ShellMessageHandler::receivedGoToServer(const GoToServer& news) {
    if (!m_playerLocation) return Output::trace("ERROR: no player location object?");
    if (news.server != m_playerLocation->getServerID()) return Output::trace("ERROR: serverID mismatch");
    if (!news.fOnline) {
        // Asked for again, it would give the same answer without end.
        m_playerLocation.reset();
        m_shell.showPopup(LS("shell.placeunavailable.title"), LS("shell.placeunavailable.body"));
        return;
    }
    m_playerLocation->resetServerID();
    m_server = news.server;
    bool fOnTheWay = m_shell.gotoPlayerLocation(PlayerLocation(*m_playerLocation), true);
    reconnect(true);
    // Where he may not go, he stays in his room; but on the same server as this connection.
    if (!fOnTheWay) m_shell.getWorld().reconnect(true);
}

// --- messages ---

bool ShellMessageHandler::receivedMessage(Message& message) {
    if (m_traceMessageChildren && SpriteOutput::enabled()) {
        for (const MessageBody* child : message.children()) Output::trace(child->toDebugString());
    }
    if (message.getTag() == MsgTag::kTagMessageAcceptedConnection) acceptedBy(readRecord<Welcome>(message));
    if (InfoMessageHandler::receivedMessage(message)) {
        // The caches have started by now. Many parts wait for the player's own record and ask for nothing themselves.
        if (message.getTag() == MsgTag::kTagMessageAcceptedConnection) Pcache::ensurePlayer({m_userID}, nullptr, true);
        return true;
    }
    bool fHandled = handleMessage(message);
    m_shell.getWorld().receivedByShell(message);
    return fHandled;
}

// By now every handler of the connection has had the message.
void ShellMessageHandler::tellFeatures(SocketEvent& event) { ServerNews::tell(m_shell, *event.msg()); }

void ShellMessageHandler::sentMessage(Message& message) {
    if (m_fSendingQueue) return;
    if (message.getTag() == MsgTag::kTagMessageDropFriend) {
        CacheFriends::dropFriend(readRecord<DropFriend>(message).friendid);
    } else if (message.getTag() == MsgTag::kTagMessageBlockRequest) {
        const auto block = readRecord<UserStatus>(message);
        m_shell.blockUser(block.userid, block.fStatus);
    } else if (message.getTag() == MsgTag::kTagMessageSetProperty) {
        const auto changed = readRecord<SetProperty>(message);
        if (changed.flags && Pcache::playerMe()) {
            Pcache::playerMe()->flags = *changed.flags;
            m_shell.updatePlayer();
        }
        if (changed.locale) m_shell.changeLocale(*changed.locale);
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
    m_shell.getUI().chatModuleHandleMessage(message);
    return table.hand(*this, message);
}

}  // namespace zantalia
