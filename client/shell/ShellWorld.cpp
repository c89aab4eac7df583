#include "client/shell/ShellWorld.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Parsing.h"
#include "client/core/web/URLQueryString.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/protocol/ErrorReporter.h"
#include "client/quests/QuestCache.h"
#include "client/quests/QuestHint.h"
#include "client/shell/GoesOn.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/Shade.h"
#include "runtime/Clock.h"
#include "runtime/LoadEvents.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

// A start that ends sooner is taken for a crash: the next one begins in the default room.
static constexpr double kStartIsGoodAfter = kMinutes;
// What the world client's module fills of the first load; the first room fills the rest.
static constexpr double kModuleShare = 0.25;

ShellWorld::ShellWorld(Shell& shell) : shell_(shell) {
    setName("world");
    setMouseEnabled(false);
    ShellConnection::setShell(this);
    listen("progress", this, &ShellWorld::onRoomProgress);
}

ShellWorld::~ShellWorld() = default;

// --- start ---

void ShellWorld::load(const std::string& experiment) {
    removeChildren();
    std::string room;
    int owner = 0;
    RoomDetails details;
    start_ = experiment.empty() && !Kenv::current().fTollimar() ? storedStart()
             : Kenv::current().fTollimar()
                 ? startRequest("tollimar_lobby")
                 : startRequest(ShellSettings::defaultRoom());
    readLaunchParameters(experiment, room, owner, details);
    if (!room.empty()) start_ = startRequest(room, owner, details);
    const std::optional<GoesOn::Last> last = GoesOn::take();
    if (last && room.empty()) start_ = last->room;
    fJustSeen_ = last && last->fJustNow;
    room_ = start_;
    Output::trace("Shell: start place " + start_.room() + " start action: " + startAction_ + " ab: " + experiment);

    auto params = make<NamedValues>();
    params->set("v", Version::getCoreVersion());
    std::string address = Interface::cdnPathOffset() + "games/info/" + ShellSettings::kWorldModule;
    if (!ComponentFactory::isRegistered(address)) return ErrorReporter::systemError("There is no world client");
    ComponentFactory::createComponent(
        address, params, {this, &ShellWorld::onLoaded},
        {this, [this](double loaded, double total) { shell_.progressHandler(loaded * kModuleShare, total); }},
        {this, [](const std::string& text) { ErrorReporter::systemError("error loading worldClient: " + text); }});
}

// Where the player was last, unless the last start went wrong.
RoomRequest ShellWorld::storedStart() {
    std::string room = ShellLocalStorage::read("startDestination").text();
    int owner = int(ShellLocalStorage::read("destinationOwner").integer());
    RoomDetails details = RoomDetails::fromJson(ShellLocalStorage::read("details"));
    bool fFailed = ShellLocalStorage::read("failed").flag();
    lastCondoRoom_ = ShellLocalStorage::read("lastCondoRoom2").text();
    markStart();
    Place* place = room.empty() ? nullptr : Places::getPlace(room);  // some rows of the map lead nowhere
    bool fForeignHome = place && place->isCondo() && owner != ShellPlayers::useridMe();
    if (fFailed || !place || fForeignHome) return startRequest(ShellSettings::defaultRoom());
    return startRequest(room, owner, details);
}

void ShellWorld::markStart() {
    ShellLocalStorage::write("failed", true);
    ShellLocalStorage::write("loginTime", Clock::date(), true);
    startWatch_ = Delayer::call(kStartIsGoodAfter, {this, &ShellWorld::startWasGood});
}

void ShellWorld::startWasGood() {
    if (!startWatch_) return;
    startWatch_->cancel();
    startWatch_.reset();
    ShellLocalStorage::write("failed", false, true);
}

RoomRequest ShellWorld::startRequest(std::string room, int owner, RoomDetails details) const {
    std::string start = Places::getStartURL(room);
    if (start != room) return startRequest(start);
    Place* place = Places::getPlace(room);
    if (!place || (place->isFuture() && !ShellSettings::isFutureOn())) return RoomRequest(ShellSettings::defaultRoom());
    return RoomRequest(std::move(room), {}, owner, 0, false, std::move(details));
}

void ShellWorld::readLaunchParameters(const std::string& experiment, std::string& room, int& owner,
                                      RoomDetails& details) {
    URLQueryString parameters;
    room = parameters.getParameter("destination").value_or("");
    if (!experiment.empty() && !parameters.hasParameter("landing")) parameters.parse(experiment);
    Place* place = Places::getPlaceByID(std::atoi(parameters.getParameter("landing").value_or("").c_str()));
    if (place) {
        room = place->getName();
        details = {};
        std::string ownerid = parameters.getParameter("ownerid").value_or("");
        if (place->isCondo()) owner = ownerid.empty() ? ShellPlayers::useridMe() : std::atoi(ownerid.c_str());
    }
    startAction_ = parameters.getParameter("act").value_or("");
    std::string touch = parameters.getParameter("touch").value_or("");
    if (!touch.empty()) GoogleTrack::track(touch + "_Converted");
}

void ShellWorld::onLoaded(const Ref<DisplayObject>& module) {
    worldClient_ = as<Sprite>(module);
    addChild(worldClient_);
    worldClient_->setWidth(stage2d()->width());
    worldClient_->setHeight(stage2d()->height());
    if (auto world = dynamic_cast<WorldModule*>(worldClient_.get())) {
        world->init(ShellSettings::kWorldPath, start_.room(), start_.useridOwner(), start_.details(), this);
    }
}

void ShellWorld::onRoomProgress(Event& event) {
    auto& progress = static_cast<ProgressEvent&>(event);
    double total = progress.bytesTotal();
    shell_.progressHandler(kModuleShare * total + (1 - kModuleShare) * progress.bytesLoaded(), total);
}

bool ShellWorld::isRoomSeen() const {
    const auto* world = dynamic_cast<const WorldModule*>(worldClient_.get());
    return world && world->isRoomSeen();
}

// --- the current place ---

void ShellWorld::setCurrentPlace(const std::string& game, const std::string& room, int owner, const std::string& name,
                                 const RoomDetails& details) {
    roomName_ = name;
    room_ = RoomRequest(room, game, owner, 0, false, details);
    bool fMine = owner == ShellPlayers::useridMe();
    Place* place = Places::getPlace(room);
    if (fMine && place && place->isCondo() && Places::canStartIn(room)) lastCondoRoom_ = room;
    if (isGameWrapper()) return;
    std::string start = Places::getStartURL(room);
    bool fMoved = start != room;
    if (owner == 0 || fMine) {
        ShellLocalStorage::write("startDestination", start);
        ShellLocalStorage::write("destinationOwner", fMoved ? 0 : owner);
        ShellLocalStorage::write("details", fMoved ? Json() : details.toJson());
    }
    if (!lastCondoRoom_.empty()) ShellLocalStorage::write("lastCondoRoom2", lastCondoRoom_);
}

Place* ShellWorld::getCurrentPlace() const {
    Place* place = Places::getPlace(room_.room());
    return place ? place : Places::getShop(room_.room());
}

bool ShellWorld::isCurrentRoomFull(int numPeople) const {
    Place* place = getCurrentPlace();
    return place && place->getFixedSize() > 0 && place->getFixedSize() <= numPeople;
}

std::string ShellWorld::findNpc(int npcUserID) const {
    if (ShellPlayers::isPlayerInRoom(npcUserID)) return getCurrentRoom();
    const std::string where = QuestHint::getNpcLocation(npcUserID).value_or("");
    const Place* place = where.empty() ? nullptr : Places::getPlace(where);
    if (!place && !where.empty()) place = Places::getPlaceByID(Parsing::leadingInteger(where));
    if (!place) place = Places::getPlaceByID(QuestCache::getInstance(ShellPlayers::useridMe())->findNPC(npcUserID));
    return place ? place->getName() : "";
}

// --- to the world client ---

ServerLine& ShellWorld::town() const {
    WorldCommands* world = ShellConnection::world();
    return world ? world->town() : MessageHandler::nobody();
}

void ShellWorld::receivedByShell(Message& message) {
    if (!ShellConnection::isForWorld(message.getTag())) return;
    if (WorldCommands* world = ShellConnection::world()) world->receiveMessage(message);
}

void ShellWorld::putCharacterAt(int left, int right) {
    if (WorldCommands* world = ShellConnection::world()) world->putCharacterAt(left, right);
}

void ShellWorld::disconnect() {
    if (WorldCommands* world = ShellConnection::world()) world->disconnect();
}

void ShellWorld::cleanup() {
    startWasGood();  // whoever signs out did not crash
    if (WorldCommands* world = ShellConnection::world()) world->cleanup();
}

void ShellWorld::showGame(bool fShow, const std::string& game) {
    if (WorldCommands* world = ShellConnection::world()) world->showGame(fShow, game);
}

void ShellWorld::switchRoom(const PlaceRequest& place) {
    if (WorldCommands* world = ShellConnection::world()) world->switchRoom(place);
}

void ShellWorld::pause(bool fPause) {
    if (WorldCommands* world = ShellConnection::world()) world->pause(fPause);
}

void ShellWorld::reconnect(bool fReload) {
    WorldCommands* world = ShellConnection::world();
    if (!world) return;
    room_ = roomToReturnTo();
    world->reconnect(room_, fReload);
}

// Nobody can come back into the middle of some games.
RoomRequest ShellWorld::roomToReturnTo() const {
    const bool fLost = room_.room() == Place::kPlacePoolGame || room_.room() == "dance_game/multiplayer";
    return fLost ? RoomRequest(Places::getStartURL(room_.room())) : room_;
}

WorldClientInterface* ShellWorld::worldInterface() const {
    WorldCommands* world = ShellConnection::world();
    return world ? world->worldInterface() : nullptr;
}

void ShellWorld::dispatchEventToWorld(Event& event) {
    if (WorldCommands* world = ShellConnection::world()) world->dispatchToRoom(event);
}

void ShellWorld::leave() {
    Event event("leave");
    dispatchEventToWorld(event);
}

// --- under dialogs ---

void ShellWorld::replaceWithBitmap() {
    if (!worldClient_ || darkness_ || (still_ && still_->parent())) return;
    const std::string& room = room_.room();
    if (room.find("_gpu") != room.npos || room.find("zuzez21") != room.npos) return darken();
    if (!Plat::current().fReplaceWorldWithBitmap()) return darken();

    const Rect window = SpriteStage2d::window();
    auto pixels =
        std::make_shared<Pixels>(int(std::ceil(window.width / 2)), int(std::ceil(window.height / 2)), 0xFF000000);
    PixelTools::draw(*pixels, *worldClient_, Matrix::scaling(0.5, 0.5) * Matrix::translation(-window.x, -window.y));
    still_ = addChild(make<Bitmap>(pixels));
    still_->setScale(2);
    still_->setPosition(window.x, window.y);
    worldClient_->setVisible(false);
    stageGlobal()->listen("resize", still_, [this] {
        removeBitmap();
        replaceWithBitmap();
    });
}

void ShellWorld::darken() {
    darkness_ = make<Shade>(0, 0.3);
    worldClient_->addChild(darkness_);
    worldClient_->setTouchable(false);
}

void ShellWorld::withholdTaps() {
    if (!withheld_) withheld_ = addChild(make<Shade>(0, 0));
}

void ShellWorld::removeBitmap() {
    if (withheld_) withheld_->removeFromParent();
    withheld_.reset();
    if (still_) still_->removeFromParent();
    if (darkness_) darkness_->removeFromParent();
    still_.reset();
    darkness_.reset();
    if (!worldClient_) return;
    worldClient_->setVisible(true);
    worldClient_->setTouchable(true);
}

// --- the world client's commands ---

void ShellWorld::sendMessage(Message& message) { shell_.getMessageHandler().sendMessage2(message); }

void ShellWorld::receiveMessage(Message& message) {
    if (!ShellConnection::isForShell(message.getTag())) return;
    shell_.getMessageHandler().handleMessage(message);
    shell_.getUI().receivedTownMessage(message);
}

void ShellWorld::gotoRoom(const RoomRequest& request) { shell_.gotoPlace(request.toPlaceRequest()); }

void ShellWorld::updateUI(const Ref<RoomUISettings>& settings) {
    settings_ = settings;
    shell_.getUI().enableUI(settings);
}

void ShellWorld::showMiniProfile(int userid, CardShown onShown) {
    MiniProfile* card = shell_.showMiniProfile(userid);
    onShown(card);
}

void ShellWorld::hideMiniProfile() { shell_.hideMiniProfile(); }

void ShellWorld::miniQuestItem(const std::string& imageURL, const std::string& name) {
    shell_.getUI().addMiniTab(imageURL, name);
}

bool ShellWorld::isRoomFree() const { return shell_.getUI().isRoomFree(); }

void ShellWorld::hideTopBar(bool fHide) { shell_.getUI().showTopBar(!fHide); }

void ShellWorld::setGame(const std::string& game) { shell_.setCurrentPlace(game, getCurrentRoom(), 0); }

}  // namespace zantalia
