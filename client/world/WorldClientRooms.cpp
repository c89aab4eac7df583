#include "client/avatar/PartArt.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Kpartyset.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/protocol/ErrorReporter.h"
#include "client/protocol/MessageHandlerTownSreq.h"
#include "client/quests/NpcManager.h"
#include "client/rooms/BuyFood.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomTransition.h"
#include "client/shell/Places.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/ask.h"
#include "client/world/DanceOff.h"
#include "client/world/RoomActionEvent.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldSettings.h"
#include "client/world/WorldShellInterface.h"
#include "client/world/WorldSounds.h"
#include "client/world/seasons/Seasons.h"
#include "runtime/Clock.h"
#include "runtime/HttpRequest.h"
#include "runtime/LoadEvents.h"
#include "runtime/Log.h"
#include "runtime/SoundEngine.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::Clock;

static constexpr double kRevealDelay = 300, kRevealPoll = 100, kQuietPoll = 1000;
static constexpr int kLongestLoggedLoad = 1000000;
static constexpr double kAcceptanceLimit = kMinutes;

// --- asking ---

void WorldClient::requestRoom(const std::string& room, const RoomDetails* details) {
    debugTrace("requestRoom " + room);
    RoomRequest request(WorldSettings::defaultRoom_);
    if (room == "back") {
        if (const RoomRequest* previous = history_.getPreviousPlace()) request = *previous;
        history_.removeLast();
    } else if (!room.empty()) {
        request.fromString(room);
    }
    if (details) request.setDetails(*details);
    Interface::sendGameToBack();
    game_.clear();
    shellInterface_->gotoRoom(request);
}

bool WorldClient::isRoomLocked(const std::string& roomName) const {
    const Place* place = Places::getPlace(roomName);
    return place && place->isLocked();
}

// --- leaving ---

void WorldClient::switchRoom(const PlaceRequest& asked) {
    if (!handler_) return;
    PlaceRequest place = asked;
    place.game.clear();
    if (place.room == "chat" && place.party && !place.details.has(Tag::kDBEventID)) {
        place.details.add({Tag::kDBEventID, Types::LONG, *place.party});
    }
    RoomRequest next(place);
    debugTrace("switchRoom " + next.room());
    if (roomLoading_ && fLoadingNewRoom_ && isOnTheWayTo(next)) {
        if (place.fComesBack && room_ == roomLoading_) joinAgain();  // else once its files are there
        return;
    }

    Player* owner = next.useridOwner() > 0 ? Pcache::getPlayer(next.useridOwner()) : nullptr;
    const Hotelfloor* hotelfloor = owner ? owner->hotelfloorCurrent : nullptr;
    bool fCovered = bool(roomLoading_);  // behind the transition of the change before
    bool fLoad = std::exchange(Kpartyset::fPartySetChange, false) || fCovered ||
                 mustLoad(next, owner ? hotelfloor : hotelfloor_, place.fComesBack);
    if (place.fComesBack && !fLoad) {  // to what he was just doing
        request_ = next;
        return handler_->connect();
    }
    int ad = chooseAd(place, fLoad);
    fChangeServer_ = next.changeServer();
    hotelfloor_ = hotelfloor;
    if (fCovered) {
        if (fLoadingNewRoom_) history_.removeLast();
        if (roomLoading_ == room_) roomLoading_ = nullptr;
        destroyRoom(roomLoading_);
    } else {
        cover(ad);
    }
    revealTimer_ = nullptr;
    joinTimer_->stop();
    if (room_ && fLoad) leaveRoom();
    if (fLoad) peopleTimer_->stop();

    bool fFromOther = !place.from.empty() && place.from != request_.room();
    lastRoomName_ = place.from.empty() ? request_.room() : place.from;
    request_ = next;
    fFirstRoom_ = false;
    fLoadingNewRoom_ = fLoad;
    if (!fCovered && (fLoad || fFromOther)) addChild(transition_);
    if (fLoad) {
        failedRooms_ = 0;
        handler_->exitRoom(fChangeServer_);
        destroyPeopleExceptMe();
        PartArt::dropUnwanted();
        if (WorldPerson* me = getMe()) me->removeFromRoom();
        gotoRoom(request_);
        history_.addPlace(request_);
        if (fCovered && fHidden_) loadTimer_->start();  // or else once it is hidden
    } else {
        debugTrace("NOT loading new room");
        roomLoading_ = room_;
        transition_->setProgress(1);
    }
    enableMouseEvents(true);
    WorldChatBubble::enableChatBubbles(true, false);
    danceOff_->exitGame();
    if (WorldPerson* me = getMe()) me->setAFK(false);
    if (place.fComesBack) return;  // to what he was just writing or reading
    npcManager_->onRoomLeft();
    // Who is writing, or just begins to, goes on. An empty line would only keep a phone's keyboard over the new room.
    constexpr double kBegins = 3000;
    const auto* line = dynamic_cast<const runtime::TextField*>(SpriteStage2d::focus());
    const bool fWrites = line && line->length() && !line->text().ends_with(": ");  // a whisper's name
    const bool fBegins = line && Clock::now() - stageGlobal()->focusSince() < kBegins;
    if (!fWrites && !fBegins) SpriteStage2d::setFocus(nullptr);
}

// Who taps twice gets there once.
bool WorldClient::isOnTheWayTo(const RoomRequest& next) const {
    const bool fAnew = next.changeServer() || next.useridGroup() || next.useridGoTo() || Kpartyset::fPartySetChange;
    return !fAnew && next.isSameRoom(request_) && request_.isSameRoom(next);
}

bool WorldClient::mustLoad(const RoomRequest& next, const Hotelfloor* hotelfloor, bool fComesBack) const {
    const bool fToSomebody = !fComesBack && (next.useridGroup() || next.useridGoTo());
    // The server may have chosen a table for him there, which he hadn't asked for.
    const bool fStillThere =
        fComesBack && next.room() == request_.room() && next.useridOwner() == request_.useridOwner();
    // Of a home's owner, little may have been known when he arrived there.
    const bool fOtherFloor = !fComesBack && hotelfloor != hotelfloor_;
    const bool fOther =
        !room_ || !(fStillThere || request_.isSameRoom(next)) || next.changeServer() || fToSomebody || fOtherFloor;
    // Asked for once more, these begin anew.
    const bool fBeginsAnew = !next.details().empty() || (next.partyid() && next.partyid()->to64()) ||
                             next.room() == "voririzezor" || next.room() == "love_hotel";
    return fOther || (fBeginsAnew && !fComesBack);
}

int WorldClient::chooseAd(const PlaceRequest& place, bool fLoad) {
    bool fDisabled = std::exchange(fDisableAds_, false);
    Player* me = Pcache::playerMe();
    bool fGuestArrives = fFirstRoom_ && Kworld::current().fDazmora() && me && me->isGuest;
    bool fAtHome = place.owner && place.owner == request_.useridOwner();
    if (fDisabled || fGuestArrives) return RoomTransition::kNoAd;
    if (place.fGoingToHelp) return RoomTransition::kGoingToHelp;
    return fAtHome || !fLoad ? RoomTransition::kNoAd : RoomTransition::kInterstitial;
}

void WorldClient::cover(int ad) {
    loadTimer_->stop();
    fHidden_ = false;
    transition_->startIn(*this, ad);
    if (transition_->isShowingAd()) shellInterface_->disableUI();
    Musicman::setFInRoomTransition(true);
}

void WorldClient::leaveRoom() {
    runtime::guarded("Leaving a room", [this] {
        if (interface_) interface_->trackExit();
        raise(WorldEvent(WorldEvent::USER_EXIT, userID_));
    });
    BuyFood::resetFoodRoom();
    runtime::guarded("Leaving a room", [this] { destroyRoom(room_); });
    room_ = nullptr;
    if (interface_) interface_->destroy();
    interface_ = nullptr;
}

void WorldClient::destroyRoom(Ref<Room>& held) {
    Ref<Room> room = std::exchange(held, nullptr);
    if (!room) return;
    room->removeEventListener(RoomActionEvent::ACTION, {this, &WorldClient::onRoomAction});
    room->destroy();
    room->removeFromParent();
}

void WorldClient::destroyPeopleExceptMe() {
    Ref<WorldPerson> me = getMe();
    People others = std::exchange(people_, {});
    if (me) people_.push_back(me);
    for (auto person = others.rbegin(); person != others.rend(); ++person) {
        if (*person != me) (*person)->destroy();
    }
}

// --- loading ---

void WorldClient::gotoRoom(const RoomRequest& request) {
    if (interface_) interface_->destroy();  // of a room that he left before it had loaded: it hears nothing of this one
    interface_ = runtime::make<WorldClientInterface>(this);
    MessageHandlerTownSreq::instance().init(interface_, {interface_, &WorldClientInterface::sendMessage});
    roomLoading_ = runtime::make<Room>(*roomWorld_, Interface::imagePathOffset() + worldPath_ + request.room(),
                                       request.room(), request.useridOwner(), request.details());
    roomLoading_->listen("complete", loadTimer_.get(), &runtime::Timer::hurry);
    roomLoading_->load();
    CrashReportMobile::writeEntryRoomSwitch(request.room());
}

bool WorldClient::isTransitionShown() const { return transition_->parent(); }

// The transition hides the world.
void WorldClient::onCovered() {
    fHidden_ = true;
    if (!roomLoading_) return;
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->hide();
    if (fLoadingNewRoom_) {
        progress_ = 0;
        loadTimer_->start();
        return loadTimer_->hurry();  // its files may be there already
    }
    WorldPerson* me = getMe();
    if (isTransitionShown() || !me) {
        const Position before = me ? me->getPosition() : Position();
        if (!setMePositionByNPCAskedFor()) {
            const Position entry = room_->setEntryPosition(me, lastRoomName_);
            if (me && entry != before && entry != RoomEntryLocation::INVALID) putMe(*me, entry);
        }
    }
    if (!handler_->isConnected()) askServerForRoom();
    revealTimer_ = runtime::make<runtime::Timer>(kRevealPoll, 0, runtime::Listener(this, &WorldClient::onReveal));
    revealTimer_->start();
}

void WorldClient::updateProgress(int loaded, int total) {
    if (progressListener_) progressListener_->dispatchEvent(runtime::ProgressEvent(loaded, total));
}

void WorldClient::showProgress() {
    if (isTransitionShown()) {
        transition_->setProgress(progress_);
    } else {
        updateProgress(int(progress_ * 99), 100);
    }
}

// Follows the room's files.
void WorldClient::onUpdateLoader() {
    if (!roomLoading_) return loadTimer_->stop();
    if (roomLoading_->hasFailed()) {
        // Files don't come while the connection is lost. The shell brings it back, or says that it can't.
        const ClientSocket* line = ClientSocket::getInfoMaster();
        if (!line || line->getState() == ClientSocket::ACCEPTED) onRoomFailed();
        return;
    }
    double loaded = roomLoading_->getLoadProgress();
    progress_ = kProgressAdjust * loaded;
    showProgress();
    if (loaded < 1) return;
    loadTimer_->stop();
    onRoomLoadComplete();
    if (handler_) joinTimer_->start();
}

// Once more, then the room the player comes from, where the server still has him, then the default one.
void WorldClient::onRoomFailed() {
    std::string failed = request_.room();
    Output::warn("The room " + failed + " cannot be shown");
    destroyRoom(roomLoading_);
    if (++failedRooms_ > 1) {
        const RoomRequest* previous = failedRooms_ == 2 ? history_.getPreviousPlace() : nullptr;
        request_ = previous ? *previous : RoomRequest(WorldSettings::defaultRoom_);
        history_.removeLast();
        history_.addPlace(request_);
        if (failedRooms_ > 3 || request_.room() == failed) {
            loadTimer_->stop();
            return ErrorReporter::disconnectError({}, "no room could be shown, not even " + failed);
        }
    }
    if (failedRooms_ == 2) {
        inform(LS("dialog.title_error"), LS("boot.roomfailed"));
    }
    gotoRoom(request_);
}

// Its files are there. The player stands in it, still hidden, and the server hears of it.
void WorldClient::onRoomLoadComplete() {
    if (!stage()) return cleanup();
    if (room_ && room_ != roomLoading_) destroyRoom(room_);
    room_ = roomLoading_;
    room_->setVisible(false);
    room_->listen(RoomActionEvent::ACTION, this, &WorldClient::onRoomAction);
    addChildAt(room_, 0);
    room_->addedToStage();
    Delayer::nextFrame({room_.get(), &Room::extendEnds});  // a frame has enough to do with the rest
    Room::setCurrentRoom(room_.get());
    Kpopnotify::notifyRoomLoad(room_->getXML());
    fInRoom_ = fLanded_ = false;
    fAskedAgain_ = false;
    askServerForRoom();

    WorldPerson* me = getMe();
    room_->setCameraViewport(room_->setEntryPosition(me, lastRoomName_));
    stage()->drawAhead(*room_);
    readHelp();
    raise(WorldEvent(WorldEvent::ROOM_LOADED));
    Seasons::onRoomLoaded(*this);
}

void WorldClient::askServerForRoom() {
    askedServer_ = Clock::now();
    if (room_->getType() == RoomType::kGame) {
        handler_->requestGame(game_, fChangeServer_);
    } else {
        game_.clear();
        handler_->requestRoom(request_.room(), fChangeServer_);
    }
    fChangeServer_ = false;
}

// The connection was lost before the room was shown.
void WorldClient::joinAgain() {
    fInRoom_ = fLanded_ = fAskedAgain_ = false;
    askedServer_ = Clock::now();
    revealTimer_ = nullptr;
    joinTimer_->start();
    handler_->connect();
}

// Waits for the server and for the player's avatar.
void WorldClient::onUpdateLoader2() {
    if (!room_) return joinTimer_->stop();
    if (!fInRoom_) checkAcceptance();
    WorldPerson* me = getMe();
    bool fJoined = fInRoom_ || (!isTransitionShown() && handler_->isConnected());
    if (fJoined || progress_ < 0.99) progress_ += 0.01;
    if (fJoined && ((me && me->isLoaded()) || room_->getType() == RoomType::kGame)) progress_ = 1;
    progress_ = std::min(progress_, 1.0);
    showProgress();
    if (progress_ < 1) return;
    if (isTransitionShown() && !transition_->isComplete()) {
        progress_ = 0.99;  // an ad still runs
        return;
    }
    joinTimer_->stop();
    revealTimer_ = runtime::make<runtime::Timer>(kRevealDelay, 1, runtime::Listener(this, &WorldClient::onReveal));
    revealTimer_->start();
}

void WorldClient::checkAcceptance() {
    if (Clock::now() - askedServer_ < kAcceptanceLimit) return;
    askedServer_ = Clock::now();
    if (std::exchange(fAskedAgain_, true)) {
        joinTimer_->stop();
        return ErrorReporter::disconnectError({}, "not accepted into " + request_.room());
    }
    handler_->disconnect();
    handler_->connect();
}

// --- arriving ---

void WorldClient::onReveal() {
    if (!room_ || !room_->stage()) return;
    revealTimer_ = nullptr;
    roomLoading_ = nullptr;
    room_->setVisible(true);
    room_->initializeSounds();
    if (isTransitionShown()) {
        transition_->startOut();
    } else {
        transition_->cleanup();
    }
    updateProgress(100, 100);
    shellInterface_->enableUI();
    if (room_->getLoadTime() < kLongestLoggedLoad && handler_->isConnected()) {
        handler_->sendLogMessage("World: Load Room", "load time", room_->getLoadTime());
    }
    raise(WorldEvent(WorldEvent::REVEAL));
    if (fInRoom_ && room_->getType() == RoomType::kGame) onShowGame(true, game_);
    room_->enableQuestHints();
    Musicman::setFInRoomTransition(false);
    if (room_->areSoundsKept()) return startSounds();
    revealTimer_ = runtime::make<runtime::Timer>(kQuietPoll, 0, runtime::Listener(this, &WorldClient::awaitQuiet));
    revealTimer_->start();
}

// Music is large: if it has to come, it lets the people's clothes and all else come first.
void WorldClient::awaitQuiet() {
    const auto isComing = [](auto& person) { return !person->isLoaded() && !person->failedToLoad(); };
    const bool fPeopleCome = room_->showPeople() && std::ranges::any_of(people_, isComing);
    if (!fPeopleCome && !runtime::HttpRequest::isAnyRunning()) startSounds();
}

void WorldClient::startSounds() {
    revealTimer_ = nullptr;
    room_->enableSounds(WorldSounds::enabled());
    if (WorldPerson* me = getMe()) room_->updateSounds(me->getPosition());
}

void WorldClient::onUncovered() {
    transition_->removeFromParent();
    if (fShowGame_) onShowGame(true, game_);
}

void WorldClient::onRoomAction(RoomActionEvent& event) {
    raise(RoomActionEvent(event.type(), event.getActionTarget()));
}

}  // namespace zantalia
