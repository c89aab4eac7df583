#include "client/world/WorldMessageHandler.h"

#include "client/avatar/WorldPerson.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/MessageTable.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/Role.h"
#include "client/quests/QuestManager.h"
#include "client/rooms/Room.h"
#include "client/signin/Startup.h"
#include "client/ui/ask.h"
#include "client/world/DanceOff.h"
#include "client/world/HelperRoomOverride.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldSettings.h"
#include "client/world/WorldShellInterface.h"
#include "runtime/Clock.h"

namespace zantalia {

static constexpr double kReconnectDelay = 2000;
// What he said last in a room, before he goes on: others want to read it.
static constexpr double kTimeToRead = 2000;

WorldMessageHandler::WorldMessageHandler(WorldClient& world, Accepted onAccepted, std::string sessionID, int privateID)
    : world_(world),
      onAccepted_(std::move(onAccepted)),
      sessionID_(std::move(sessionID)),
      privateID_(privateID),
      gameName_(WorldSettings::defaultRoom_) {
    type_ = ClientSocket::kTypeTown;
}

WorldMessageHandler::~WorldMessageHandler() {
    if (reconnectDelay_) reconnectDelay_->cancel();
}

// --- receiving ---

bool WorldMessageHandler::receivedMessage(Message& message) {
    if (message.getTag() == MsgTag::kTagMessageCustomGame12) setMessageCount(custom12counter_ + 1);
    if (!isConnected()) {
        Output::trace("received message but not connected?");
        return true;
    }
    int kind = message.getBody().getTagValue();
    if (kind <= 0 || !message.getTag()) {
        Output::warn("Invalid message tag: " + std::to_string(kind));
        return false;
    }
    if (message.getTag() == MsgTag::kTagMessageCheckAlive) {
        sendAlive();
        return true;
    }
    if (!isTrusted(message)) return true;
    Ref<Message> keep(&message);
    Ref<WorldMessageHandler> self(this);
    Ref<WorldShellInterface> shell(&world_.getShellInterface());
    bool fHandled = handleMessage(message, true);
    if (!isOfRoomBefore(message)) shell->sendToShell(message);
    return fHandled;
}

// He is on his way already: the shell knows where to, and the next room waits until he is there.
bool WorldMessageHandler::isOfRoomBefore(const Message& message) const {
    return message.getTag() == MsgTag::kTagMessageTownStatus && isBetweenRooms();
}

// Each game means something else by these, and the next one may be on the screen already.
bool WorldMessageHandler::isOfGameBefore(const Message& message) const {
    const int kind = message.getTag().getValue();
    return isBetweenRooms() && kind >= MsgTag::kTagMessageCustomGame1.getValue() &&
           kind <= MsgTag::kTagMessageCustomGame10.getValue();
}

void WorldMessageHandler::setMessageCount(int count) {
    custom12counter_ = count;
    onMessageCount(count);
}

bool WorldMessageHandler::handleMessage(Message& message, bool fForward) {
    using Self = WorldMessageHandler;
    static const MessageTable<Self> whenever = {
        {MsgTag::kTagMessageNewConnection, &Self::receivedNewConnection},
        {MsgTag::kTagMessageAcceptedConnection, &Self::receivedAcceptedConnection},
        {MsgTag::kTagMessageTownStatus, &Self::receivedTown},
        {MsgTag::kTagMessageBoardState, &Self::receivedForOthers},
        {MsgTag::kTagMessageReportMe, &Self::receivedForOthers},
        {MsgTag::kTagMessageError, &Self::receivedErrorMessage},
        {MsgTag::kTagMessageChat, &Self::receivedChat},
        {MsgTag::kTagMessagePlayerInfo, &Self::receivedPlayerInfo},
        {MsgTag::kTagMessageMyDetails, &Self::receivedCharacterDetails},
        {MsgTag::kTagMessageCharacterDetail, &Self::receivedCharacterDetails},
        {MsgTag::kTagMessageGetDefaultOutfit, &Self::receivedDefaultOutfit},
        {MsgTag::kTagMessageClothes, &Self::receivedClothes},
        {MsgTag::kTagMessageChangedClothes, &Self::receivedChangedClothes},
        {MsgTag::kTagMessageDig, &Self::receivedDig},
        {MsgTag::kTagMessageRoomActivity, &Self::receivedRoomActivity},
        {MsgTag::kTagMessageAFK, &Self::receivedAFK},
        {MsgTag::kTagMessagePlayerActivity, &Self::receivedPlayerActivity},
        {MsgTag::kTagMessageGetCandidates, &Self::receivedGetCandidates},
        {MsgTag::kTagMessageLevelUp, &Self::receivedLevelUp},
        {MsgTag::kTagMessageEvent, &Self::receivedEvent},
        {MsgTag::kTagMessageGetSystemInfo, &Self::receivedSystemInfo},
        {MsgTag::kTagMessageEarnItem, &Self::receivedEarnItem},
        {MsgTag::kTagMessageCrewAdmin, &Self::receivedCrewAdmin},
        {MsgTag::kTagMessageGoldenKeyAvailable, &Self::receivedGoldenKeyAvailable},
        {MsgTag::kTagMessageGetGoldenKey, &Self::showGoldenKey},
        {MsgTag::kTagMessageGrabGoldenKey, &Self::receivedGrabGoldenKey},
        {MsgTag::kTagMessageGetTopPlayerRecord, &Self::receivedPlayerRecord},
        {MsgTag::kTagMessageIsAvatarNameOK, &Self::receivedAvatarNameOK},
        {MsgTag::kTagMessageAvailableQuests, &Self::receivedAvailableQuests},
        {MsgTag::kTagMessageQuestDetails, &Self::receivedQuestDetails},
        {MsgTag::kTagMessageQuestEvent, &Self::receivedQuestEvent},
        {MsgTag::kTagMessageQuestStatus, &Self::receivedQuestStatus},
        {MsgTag::kTagMessageQuestAction, &Self::receivedForOthers},
        {MsgTag::kTagMessageHelper, &Self::receivedHelper},
    };
    // Between two rooms nobody knows whom these are about.
    static const MessageTable<Self> inRoom = {
        {MsgTag::kTagMessagePeopleStatus, &Self::receivedPeople},
        {MsgTag::kTagMessageGamePeople, &Self::receivedPeople},
        {MsgTag::kTagMessageMove, &Self::receivedMove},
        {MsgTag::kTagMessageAnimations, &Self::receivedAnimations},
        {MsgTag::kTagMessageStartAnimation, &Self::receivedStartAnimation},
        {MsgTag::kTagMessageTryClothes, &Self::receivedTryClothes},
        {MsgTag::kTagMessageWhisperChat, &Self::receivedWhisperChat},
        {MsgTag::kTagMessageInvite, &Self::receivedInvite},
        {MsgTag::kTagMessageGetSlots, &Self::receivedSlots},
        {MsgTag::kTagMessageSlotChange, &Self::receivedSlotChange},
        {MsgTag::kTagMessageEcho, &Self::receivedEcho},
        {MsgTag::kTagMessageDanceOffStatus, &Self::receivedDanceOffStatus},
        {MsgTag::kTagMessageDanceOffResult, &Self::receivedDanceOffResult},
    };
    bool fHandled = isBetweenRooms() ? bool(inRoom.find(message.getTag())) : inRoom.hand(*this, message);
    fHandled = fHandled || whenever.hand(*this, message);
    if (fForward && world_.getInterface() && !isOfRoomBefore(message) && !isOfGameBefore(message)) {
        Ref<WorldClientInterface> addOns(world_.getInterface());
        addOns->dispatchEvent(WorldEvent(WorldEvent::RECEIVED_MESSAGE, Ref<Message>(&message)));
    }
    return fHandled;
}

// --- the connection ---

bool WorldMessageHandler::isConnected() const { return getSocket() && getSocket()->isConnected(); }

void WorldMessageHandler::connect(bool fUpdateHost) {
    reconnectDelay_ = nullptr;
    if (startup_) {
        startup_->reconnect(fUpdateHost);
    } else {
        if (fUpdateHost) Startup::resetHostURL();
        startup_ = runtime::make<Startup>(this);
    }
}

void WorldMessageHandler::disconnect() {
    if (reconnectDelay_) std::exchange(reconnectDelay_, nullptr)->cancel();
    startup_ = nullptr;
    MessageHandler::close();
    fAccepted_ = false;
}

void WorldMessageHandler::reconnectSocket() {
    if (!reconnectDelay_) reconnectDelay_ = Delayer::call(kReconnectDelay, {this, &WorldMessageHandler::reconnectNow});
}

// When both connections were lost, the shell brings the player back.
void WorldMessageHandler::reconnectNow() {
    reconnectDelay_ = nullptr;
    const ClientSocket* info = ClientSocket::getInfoMaster();
    info && info->getState() != ClientSocket::ACCEPTED ? reconnectSocket() : connect();
}

// While it is connecting, the start-up sequence tries again by itself.
void WorldMessageHandler::onClose() {
    if (!std::exchange(fAccepted_, false)) return;
    if (fAllowAutoReconnect) {
        reconnectSocket();
    } else {
        ErrorReporter::disconnectError(getLastError());
    }
}

void WorldMessageHandler::receivedNewConnection() {
    askedRooms_.clear();
    // What he said in a room that he has left since must be heard there, and a yes in time: he goes on from there.
    const bool fBack = isBetweenRooms() && !here_.room.empty() && Deeds::wait(ClientSocket::kTypeTown);
    if (way_ == Way::Back || way_ == Way::Asked) way_ = fBack ? Way::Back : Way::Asked;
    report(MsgTag::kTagMessageInitializeConnection,
           Handshake{.program = ClientSocket::idConnectionLinking(),
                     .session = sessionID_,
                     .platform = Plat::current().id(),
                     .privateID = std::max(privateID_, 0),
                     .heard = ClientSocket::heard(ClientSocket::kTypeTown),
                     .wish = fBack ? askedRooms_.emplace_back(here_) : roomWish()});
    connectStart_ = runtime::Clock::now();
}

// The server says so with each room, too.
void WorldMessageHandler::receivedAcceptedConnection(const Welcome& news) {
    if (news.userid) userID_ = news.userid;
    if (userID_ <= 0) return Output::error("INVALID USER ID " + std::to_string(userID_));
    const bool fFirst = !std::exchange(fAccepted_, true);
    if (way_ != Way::Back) onAccepted_(userID_);  // else nobody is in the next room yet, nor is he
    // Nobody would answer: these servers have begun anew.
    if (fFirst && !news.last && world_.hasLanded()) OpenQuestions::gone(0);
    const std::vector<Ref<Message>> lost = Deeds::unheard(ClientSocket::kTypeTown, news.last);
    unsaid_.insert(unsaid_.begin(), lost.begin(), lost.end());
    if (!isGameRoom()) report(MsgTag::kTagMessageGetSlots);
    if (fFirst) requestSystemInfo();
    if (way_ == Way::Back) Delayer::call(unsaid_.empty() ? 0 : kTimeToRead, {this, &WorldMessageHandler::goOn});
}

// Unless he has by now. A room whose files aren't there yet is asked for once they are.
void WorldMessageHandler::goOn() {
    if (way_ == Way::Back) enterRoom(false);
}

// They were allowed when he did them, and may get lost once more.
void WorldMessageHandler::sayAgain(const std::vector<Ref<Message>>& deeds) {
    const Deeds::Sending sending(Deeds::Kind::Lasting);
    for (const Ref<Message>& deed : deeds) MessageHandler::sendMessage(*deed);
}

void WorldMessageHandler::sendAlive() { report(MsgTag::kTagMessageAlive); }

// --- rooms ---

bool WorldMessageHandler::isGameRoom() const {
    return world_.getRoom() && world_.getRoom()->getType() == RoomType::kGame;
}

RoomWish WorldMessageHandler::roomWish() {
    const RoomRequest& request = world_.getRoomRequest();
    std::string room = HelperRoomOverride::getRoomNameForServer(request.room());
    std::string game = gameName_.empty() ? "bejeweled2" : gameName_;
    if (isGameRoom()) {
        room = RoomRequest::kGameRoom;
    } else {
        if (!request.useridOwner() && room.find("condo") != std::string::npos) {
            Output::warn("Invalid Condo owner ID=0");
            room = WorldSettings::defaultRoom_;  // the world follows the server there
        }
        game = room;
    }
    return askedRooms_.emplace_back(RoomWish{
        .type = isGameRoom() ? "game" : "town",
        .game = game,
        .room = room,
        .role = Role::kTown.getValue(),
        .owner = request.useridOwner(),
        .party = request.partyid(),
        .group = request.useridGroup(),
        .goTo = request.useridGoTo(),
        .details = request.details(),
        .port = Startup::getPort(),
        .host = Startup::getHost(),
        .environment = Kenv::current().toString()});
}

void WorldMessageHandler::exitRoom(bool fDisconnect) {
    if (fDisconnect) disconnect();
    way_ = Way::Left;
    for (const Ref<Message>& deed : std::exchange(unsaid_, {})) Deeds::hold(ClientSocket::kTypeTown, *deed);
    goldenKeyGrabID_ = 0;
    world_.getShellInterface().passOn();
}

void WorldMessageHandler::requestRoom(const std::string& room, bool fChangeServer) {
    gameName_ = room;
    enterRoom(fChangeServer);
}

void WorldMessageHandler::requestGame(const std::string& game, bool fChangeServer) {
    gameName_ = game;
    enterRoom(fChangeServer);
}

// A new connection says itself which room the player is in.
void WorldMessageHandler::enterRoom(bool fChangeServer) {
    way_ = Way::Asked;
    fSlotsKnown_ = false;
    if (fChangeServer || !getSocket()) return connect(fChangeServer);
    if (!fAccepted_ || !isConnected()) return reconnectSocket();
    report(MsgTag::kTagMessageChangeRoom, roomWish());
}

void WorldMessageHandler::sendPosition(int x, int y, int z) {
    if (!x && !y && !z && world_.getRoom() && world_.getRoom()->showPeople()) {
        sendLogMessage("ERROR: INVALID CHARACTER DESTINATION (0,0,0) IN SEND POSITION MESSAGE", "", 0);
    }
    standsAt_ = {std::int16_t(x), std::int16_t(y), std::int16_t(z)};
    sendLastPosition();
}

void WorldMessageHandler::sendLastPosition() { report(MsgTag::kTagMessagePosition, standsAt_); }

// --- sending ---

static bool isForInfoConnection(MsgTag kind) {
    static constexpr MsgTag kinds[] = {
        MsgTag::kTagMessageRemoveExpired, MsgTag::kTagMessageJoinGroup,           MsgTag::kTagMessageGroup,
        MsgTag::kTagMessageItemInfo,      MsgTag::kTagMessageCharacterDetail,     MsgTag::kTagMessageBuyItems,
        MsgTag::kTagMessageUpdateClothes, MsgTag::kTagMessageSetProperty,         MsgTag::kTagMessageMyDetails,
        MsgTag::kTagMessageGetGoldenKey,  MsgTag::kTagMessageClaimGoldenKeyPrize,
    };
    return std::ranges::find(kinds, kind) != std::end(kinds);
}

bool WorldMessageHandler::hasWay(const Message& message) const {
    if (isForInfoConnection(message.getTag())) return ClientSocket::info().hasWay(message);
    return MessageHandler::hasWay(message);
}

void WorldMessageHandler::hold(Message& deed) {
    if (isForInfoConnection(deed.getTag())) {
        sendMessage(deed);  // it waits in the shell
    } else if (isAllowed(deed)) {
        unsaid_.emplace_back(&deed);
    }
}

bool WorldMessageHandler::sendMessage(Message& message) {
    if (!isAllowed(message)) return false;
    if (!isForInfoConnection(message.getTag())) return MessageHandler::sendMessage(message);
    if (!message.fHasField(Tag::kTagSource)) message.addInteger(Tag::kTagSource, MsgSource::kSourceWorldClient);
    world_.getShellInterface().sendToServerFromShell(message);
    return true;
}

bool WorldMessageHandler::isAllowed(Message& message) {
    Player* me = Pcache::playerMe();
    // The server compares them with what the running quest asks for.
    if (message.getTag() == MsgTag::kTagMessageQuestEvent) {
        QuestManager* quests = world_.getQuestManager();
        const bool fRuns = quests && quests->isQuestActive();
        if (!fRuns && quests && quests->getActiveQuest()) quests->doneEarly.emplace_back(&message);
        return fRuns;
    }
    if (message.getTag() == MsgTag::kTagMessageDanceOffStatus) {
        const auto [userid, action] = readRecord<UserAction>(message);
        return action != DanceAction::kAsk || world_.getDanceOff().invite(userid);
    }
    if (message.getTag() != MsgTag::kTagMessageSlotChange || !me || me->canGetAJob() || !world_.getRoom()) return true;
    const auto change = readRecord<SlotChange>(message);
    if (!change.fTake.value_or(false) || !world_.getRoom()->getSlots().isJobSlot(change.slot)) return true;
    int level = LockedFeatures::kGetAJob.getLevelRequired();
    inform(LS("shell.locked.title"), LS("shell.locked.job", level));
    return false;
}

}  // namespace zantalia
