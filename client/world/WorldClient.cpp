#include "client/world/WorldClient.h"

#include "client/assets/LoadHelper.h"
#include "client/avatar/AnimationManager.h"
#include "client/avatar/PersonImageCapture.h"
#include "client/avatar/WorldPerson.h"
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/quests/NpcManager.h"
#include "client/quests/QuestEvent.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomTransition.h"
#include "client/rooms/ThrowManager.h"
#include "client/world/DanceOff.h"
#include "client/world/FrameMonitor.h"
#include "client/world/WorldCheats.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldCursor.h"
#include "client/world/WorldEvent.h"
#include "client/world/WorldForRoom.h"
#include "client/world/WorldInput.h"
#include "client/world/WorldMessageHandler.h"
#include "client/world/WorldSettings.h"
#include "client/world/WorldShellInterface.h"
#include "client/world/WorldSounds.h"
#include "client/world/seasons/Seasons.h"

namespace zantalia {

static constexpr double kReportEvery = 30000;
static constexpr double kNextPersonAfter = 1000;
static constexpr double kLookAfterLoad = 100;

void WorldClient::debugTrace(std::string_view text) { Output::debug("WorldClient: " + std::string(text)); }
void WorldClient::infoTrace(std::string_view text) { Output::info("WorldClient: " + std::string(text)); }

WorldClient::WorldClient()
    : roomWorld_(makeWorldForRoom(*this)),
      frameMonitor_(runtime::make<FrameMonitor>(*this)),
      peopleTimer_(
          runtime::make<runtime::Timer>(kNextPersonAfter, 1, runtime::Listener(this, &WorldClient::onLoadNext))),
      reportTimer_(
          runtime::make<runtime::Timer>(kReportEvery, 0, runtime::Listener(this, &WorldClient::onReportTimer))) {
    setName("world");
    reportTimer_->start();
}

WorldClient::~WorldClient() = default;

bool WorldClient::initComponent() {
    userID_ = Interface::getUserID();
    privateID_ = Interface::getPrivateID();
    sessionID_ = privateID_ ? std::to_string(privateID_) : Interface::getSessionID();
    return true;
}

void WorldClient::init(const std::string& worldPath, const std::string& room, int owner, const RoomDetails& details,
                       runtime::EventDispatcher* progressListener) {
    worldPath_ = worldPath;
    progressListener_ = progressListener;
    fFirstRoom_ = true;
    fPicturesDue_ = PersonImageCapture::isDue();
    request_ = RoomRequest(room.empty() ? WorldSettings::defaultRoom_ : room, {}, owner, 0, false, details);

    transition_ = runtime::make<RoomTransition>();
    transition_->listen(RoomTransition::COMPLETE_IN, this, &WorldClient::onCovered);
    transition_->listen(RoomTransition::COMPLETE_OUT, this, &WorldClient::onUncovered);
    loadTimer_ =
        runtime::make<runtime::Timer>(kLookAfterLoad, 0, runtime::Listener(this, &WorldClient::onUpdateLoader));
    joinTimer_ =
        runtime::make<runtime::Timer>(kLookAfterLoad, 0, runtime::Listener(this, &WorldClient::onUpdateLoader2));
    throwManager_ = runtime::make<ThrowManager>(*roomWorld_);
    danceOff_ = runtime::make<DanceOff>(*this);
    shellInterface_ = runtime::make<WorldShellInterface>(*this);
    npcManager_ = runtime::make<NpcManager>(*this);
    for (const char* type : {QuestEvent::QUEST, QuestEvent::REWARD, QuestEvent::ACTIVATE, QuestEvent::DELETE_}) {
        getQuestManager()->listen(type, this, [this](QuestEvent& event) {
            actOnQuest(event.getQuestID(), event.type().text(), event.getParam());
        });
    }
    WorldCursor::init();
    input_ = runtime::make<WorldInput>(*this);
    input_->enable(true);
    listen("removedFromStage", this, &WorldClient::onRemovedFromStage);
    stageGlobal()->listen("resize", this, &WorldClient::onWindowResize);
    WorldSounds::instance().listen("change", this, &WorldClient::onSoundSwitch);
    handler_ = runtime::make<WorldMessageHandler>(
        *this, WorldMessageHandler::Accepted(this, &WorldClient::onAcceptedConnection), sessionID_, privateID_);
    // What he has put on meanwhile, he may not have been told.
    ClientSocket::addLostListener({this, [this](const std::string& /*type*/) {
                                       if (WorldPerson* me = getMe()) me->forgetClothes();
                                   }});
    settingsLoader_ = runtime::make<LoadHelper>(
        std::vector<std::string>{Interface::cdnPathOffset() + kSettingsXML},
        LoadHelper::Complete(this, &WorldClient::onSettingsLoaded), nullptr, true);

    Seasons::onWorldStart();
    fLoadingNewRoom_ = true;
    gotoRoom(request_);
    history_.addPlace(request_);
    loadTimer_->start();
}

void WorldClient::onSettingsLoaded(LoadHelper& loader) {
    const runtime::Xml settings = loader.getXML(0);
    if (settings) settings_ = std::make_unique<WorldSettings>(settings);
    AnimationManager::init(settings.child("animations"));
}

void WorldClient::cleanup() {
    if (!handler_) return;
    for (const Ref<runtime::Timer>& timer : {peopleTimer_, loadTimer_, joinTimer_}) timer->stop();
    revealTimer_ = nullptr;
    transition_->cleanup();
    transition_->removeFromParent();
    handler_->disconnect();
    handler_ = nullptr;
    input_ = nullptr;
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->hide();
    WorldSounds::instance().removeEventListener("change", {this, &WorldClient::onSoundSwitch});
    for (const Ref<WorldPerson>& person : std::exchange(people_, {})) person->destroy();
    destroyRoom(roomLoading_);
    destroyRoom(room_);
    Musicman::setFInRoomTransition(false);  // he may have been on his way
    if (interface_) interface_->destroy();
    interface_ = nullptr;
    npcManager_ = nullptr;
}

void WorldClient::onRemovedFromStage() {
    if (input_) input_->stopFollowing();
    WorldSounds::instance().removeEventListener("change", {this, &WorldClient::onSoundSwitch});
}

// Where he was at the side of a wide window, a narrow one would end before him.
void WorldClient::onWindowResize() {
    if (!room_) return;
    room_->onResize();
    const WorldPerson* me = getMe();
    if (me && me->getRoom() == room_.get()) room_->scroll(me->getDestination());
    constexpr double kHasScrolled = 1500;
    Delayer::call(kHasScrolled, {this, [this] {
                                     for (const Ref<WorldPerson>& person : people_) person->askInSight();
                                 }});
}

void WorldClient::onReportTimer() {
    if (getRoom()) CrashReportMobile::writeEntryTimer(getRoom()->name(), int(people_.size()));
}

void WorldClient::pause() {
    for (const Ref<WorldPerson>& person : people_) person->pause(true);
}
void WorldClient::resume() {
    for (const Ref<WorldPerson>& person : people_) person->pause(false);
}

void WorldClient::setWidth(double) {
    if (room_) room_->onResize();
}

void WorldClient::raise(runtime::Event&& event) {
    if (interface_) interface_->dispatchEvent(event);
}

// --- inhabitants ---

QuestManager* WorldClient::getQuestManager() const { return npcManager_ ? npcManager_->getQuestManager() : nullptr; }

// Whoever takes a quest, or asks the way to one, wants to be shown it from now on.
static void showHints() {
    QuestHint::setEnabled(true);
    if (Pcache::playerMe() && UIFlag::HideQuestHintHelp.fEnabled()) UIFlag::HideQuestHintHelp.setFEnabled(false);
}

void WorldClient::actOnQuest(int questID, const std::string& action, int reward) {
    const QuestManager* quests = getQuestManager();
    if (!quests) return;
    if (action == QuestEvent::QUEST || action == QuestEvent::ACTIVATE) showHints();
    const int npc =
        action == QuestEvent::REWARD ? quests->getQuestRewarderNPC(questID) : quests->getQuestGiverNPC(questID);
    if (handler_) handler_->requestQuestAction(npc, questID, action, reward);
    WorldPerson* person = getPerson(npc);
    if (person && action == QuestEvent::QUEST) person->updateNPCMarker();
}

void WorldClient::updateNPCMarkers() {
    for (const Ref<WorldPerson>& person : People(people_)) {
        if (!person->isReal()) person->updateNPCMarker();
    }
}

void WorldClient::readHelp() {
    const runtime::Xml helpers = roomXML_.child("Helpers");
    if (!helpers || !npcManager_ || Kworld::current().fDazmora()) return;  // there people only talk
    auto help = runtime::make<NpcHelper>(helpers);
    npcManager_->addHelp(help);
}

// --- the connection ---

void WorldClient::disconnect() {
    if (handler_ && handler_->getSocket()) handler_->getSocket()->quit();
}

void WorldClient::reconnect(const RoomRequest* request, bool fLoadNewHostXmlOnReconnect) {
    if (!handler_) return;
    handler_->disconnect();  // people stay until the new connection says who is here
    if (!request) request = history_.getCurrentPlace();
    if (!request) request = &request_;
    PlaceRequest place = request->toPlaceRequest();
    place.gotoUser = request->useridGoTo();
    place.party.reset();  // the details say it
    place.fChangeServer = fLoadNewHostXmlOnReconnect;
    place.fComesBack = true;
    switchRoom(place);
}

void WorldClient::onAcceptedConnection(int userid) {
    userID_ = userid;
    if (!cheats_) cheats_ = runtime::make<WorldCheats>(*this);
    if (!room_) return;
    if (room_->getType() == RoomType::kGame && !fInRoom_) {
        if (WorldPerson* me = getMe()) addPerson(me, nullptr);
        if (room_->visible()) onShowGame(true, game_);
    }
    fInRoom_ = true;
    joinTimer_->hurry();
    Seasons::onInRoom(*this);
}

void WorldClient::onReceivedTown(const TownStatus& news) {
    if (!room_) return;
    debugTrace("in " + news.name + " (" + news.room + ")");
    bool fGame = room_->getType() == RoomType::kGame;
    const bool fOtherHome = news.owner && news.owner != request_.useridOwner();
    if ((news.room != request_.room() || fOtherHome) && !fGame) {
        infoTrace("Server Location mismatch: " + news.room + " " + request_.room());
        return switchRoom({.room = news.room, .owner = news.owner, .details = news.details});
    }
    WorldPerson* me = getMe();
    if (std::exchange(fLanded_, true) && me) {
        onReturn();
    } else {
        setLandingPosition(me ? me->getPosition() : room_->setEntryPosition(nullptr, lastRoomName_));
    }
    if (fGame && room_->visible()) onShowGame(true, game_);
}

// Nothing on the screen changes. Only what the server may have forgotten is told again.
void WorldClient::onReturn() {
    getMe()->tellWhereHeIs();
    handler_->askForGoldenKey();
    raise(WorldEvent(WorldEvent::RETURN));
}

void WorldClient::setLandingPosition(const Position& position) {
    Ref<WorldPerson> me = getMe();
    if (me && position == RoomEntryLocation::INVALID) return me->setPosition(position);
    handler_->sendPosition(int(position.a), int(position.b), int(position.c));
    if (me) addPerson(me, &position);
}

// --- sound and input ---

void WorldClient::onSoundSwitch() { enableAudio(WorldSounds::enabled()); }

void WorldClient::enableAudio(bool fEnable) {
    if (room_ && room_->visible()) {  // else it has no sounds yet
        room_->enableSounds(fEnable);
        if (WorldPerson* me = getMe()) room_->updateSounds(me->getPosition());
    }
    raise(WorldEvent(WorldEvent::AUDIO_TOGGLE));
}

void WorldClient::onSound(const std::string& name, bool fStarted) {
    debugTrace((fStarted ? "SOUND_START " : "SOUND_STOP ") + name);
    raise(WorldEvent(fStarted ? WorldEvent::SOUND_START : WorldEvent::SOUND_STOP, name));
}

// One switch for the floor, for things and doors, and for people.
void WorldClient::enableMouseEvents(bool fEnable) {
    if (input_) input_->enable(fEnable);
    if (Room* room = getRoom()) room->enableActions(fEnable);
    for (const Ref<WorldPerson>& person : people_) person->setTouchable(fEnable);
}

bool WorldClient::doCheat(const std::string& text) { return cheats_ && cheats_->doCheat(text); }

double WorldClient::getFPS() const { return frameMonitor_->getFPS(); }

static const Components::Entry<WorldClient> kWorldClientModule("worldclient");

}  // namespace zantalia
