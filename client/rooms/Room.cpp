#include "client/rooms/Room.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/LoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/time/Time.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/rooms/BuyFood.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/RoomAssets.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/rooms/RoomHints.h"
#include "client/rooms/RoomLayers.h"
#include "client/rooms/RoomPointer.h"
#include "client/rooms/RoomSounds.h"
#include "client/rooms/RoomUISettings.h"
#include "client/rooms/RoomWorld.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCursor.h"
#include "runtime/Clock.h"
#include "runtime/HttpRequest.h"
#include "runtime/LastTap.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

static constexpr double kGivesUpAfter = kMinutes;

Room::Room(RoomWorld& world, std::string url, std::string name, int useridOwner, RoomDetails details)
    : world_(&world),
      url_(std::move(url)),
      useridOwner_(useridOwner),
      details_(std::move(details)),
      layers_(std::make_unique<RoomLayers>(*this)),
      pointer_(make<RoomPointer>(*this, layers_->ui())),
      grid_(make<RoomGridComplex>(*WorldCamera::getCam())),
      sounds_(make<RoomSounds>(world)),
      uiSettings_(make<RoomUISettings>()) {
    setName(std::move(name));
    runtime::movesUnderTaps(*this);
    layers_->setGridDrawing(grid_->getDisplayObject());
    assets_ = make<RoomAssets>(*this, *layers_, *pointer_, RoomAssets::Complete(this, &Room::completeLoading));
    hints_ = make<RoomHints>(*this, assets_->getHintShapes());
    WorldCamera::getCam()->setTargetCoordinateSpace(this);
    setPosition(scroller_.getX(), scroller_.getY());
}

Room::~Room() = default;

// --- loading ---

void Room::load() {
    assets_->createPartyModules();
    startTime_ = lastProgressTime_ = Clock::now();
    loadDescription();
}

void Room::loadDescription() {
    const std::string address = URLHelper::urlWithVersion(url_ + "/room.xml");
    xmlLoader_ = make<HttpRequest>(address);
    xmlLoader_->setLargest(HttpRequest::kLargestText);
    xmlLoader_->setTimeout(LoadHelper::kPatience);
    xmlLoader_->listen("complete", this, &Room::onDescription);
    for (const char* error : {"ioError", "securityError"}) {
        xmlLoader_->listen(error, this, [this] {
            if (!again_.later(xmlLoader_->status(), {this, &Room::loadDescription})) onFailed();
        });
    }
    Output::debug("Room::load loading xml: " + address);
    xmlLoader_->start();
}

void Room::onFailed() {
    Output::debug("error loading " + url_ + "/room.xml");
    xmlLoader_ = nullptr;
    fFailed_ = true;
}

void Room::onDescription() {
    std::string error;
    const Xml xml = Xml::parse(xmlLoader_->text(), &error);
    if (!xml) {
        Output::warn("The description of " + url_ + " can't be read: " + error);
        return onFailed();
    }
    xmlLoader_ = nullptr;
    xml_ = xml;
    type_ = xml["type"] == "game" ? RoomType::kGame : RoomType::kTown;
    try {
        read(xml);
    } catch (const std::exception& fault) {
        Output::warn("XML parse error" + url_ + ": " + fault.what());
    }
    if (!world_) return;
    sortLayers();
    if (url_.find("catacomb") != std::string::npos) getSorted().setColorTransform({0.5, 0.5, 0.5});
    assets_->close();
}

// In this order: things are placed by the camera, the world looks at the description before any of them is made.
void Room::read(const Xml& xml) {
    characterSettings_.readFromXML(xml);
    roomWidth_ = xml.integer("width");
    roomHeight_ = xml.integer("height");
    scroller_.setRoomWidth(roomWidth_);
    const double scale = xml.number("scale", 1);
    roomScale_ = std::isfinite(scale) && scale != 0 ? scale : 1;
    world_->onRoomXMLLoaded(xml);
    readPlaces(xml);
    readCamera(xml);
    scroller_.readFromXML(xml.child("scroll"));
    uiSettings_->readFromXML(xml);
    followScroller();
    slots_.readFromXML(xml.child("Slots"));
    throwSettings_.readFromXML(xml);
    goldenKey_.readFromXML(xml);
    customUniform_.readFromXML(xml.children("CustomUniform"));
    readAnimations(xml);
    BuyFood::readFromXML(xml);
    createGrid();
    assets_->createAssets(xml);
    assets_->createShapes(xml);
    assets_->createPlanes(xml);
}

void Room::readPlaces(const Xml& xml) {
    for (const Xml& person : xml.children("Person")) {
        RoomEntryLocation entry(person);
        const bool fDefault = entry.from() == "default";
        entries_.insert(fDefault ? entries_.begin() : entries_.end(), std::move(entry));
    }
    for (const Xml& section : xml.children("Seats")) {
        for (const Xml& seat : section.children("Seat")) seats_.emplace_back(seat);
    }
}

void Room::readCamera(const Xml& xml) {
    const Xml element = xml.child("Camera");
    if (!element) return;
    const Ref<WorldCamera>& camera = WorldCamera::getCam();
    camera->setPosition(element.number("x", 0), element.number("y", 0), element.number("z", 0));
    camera->setFocalPoint(0, element.number("focalY", 0));
    camera->setFocalLength(element.integer("focalLength"));
    camera->setViewport(0, 0);
}

void Room::readAnimations(const Xml& xml) {
    for (const char* kind : {"Animation", "AnimationSequence"}) {
        for (const Xml& section : xml.children("CharacterAnimations")) {
            for (const Xml& animation : section.children(kind)) {
                animations_.push_back({animation["female_url"], animation["male_url"], animation["name"],
                                       kind == std::string_view("AnimationSequence")});
            }
        }
    }
}

double Room::getLoadProgress() const { return fComplete_ ? 1 : assets_ ? std::min(assets_->getProgress(), 0.999) : 0; }

bool Room::hasFailed() {
    const double progress = getLoadProgress();
    if (std::exchange(lastProgress_, progress) != progress) lastProgressTime_ = Clock::now();
    const bool fLoading = startTime_ > 0 && progress < 1;
    return fFailed_ || (fLoading && Clock::now() - lastProgressTime_ > kGivesUpAfter);
}

void Room::completeLoading() {
    fComplete_ = true;
    totalLoadTime_ = int(Clock::now() - startTime_);
    lastScroll_ = Clock::now();
    EnterFrameHelper::addListener({this, &Room::onFrame});
    WorldCamera::getCam()->listen("onCameraChange", this, &Room::onCameraChange);
    roomActions_ = make<RoomActions>(*this, xml_.children("Actions"));
    pointer_->start();
    for (RoomObject* object : getItems()) object->update();
    cutOverlays();
    dispatchEvent(Event("complete"));
}

// Things that show a piece of the background, and so hide the people who go behind them.
void Room::cutOverlays() {
    const RoomObject* back = getItemByName("back");
    for (RoomObject* object : getItems()) {
        if (object->blendMode() != BlendMode::Erase) continue;
        if (back && object != back) object->makeOverlayFromMask(*back);
        if (!back) object->setVisible(false);
        object->setBlendMode(BlendMode::Normal);
    }
}

// Between two ticks, too.
void Room::scrollOn() {
    const double now = Clock::now(), passed = now - std::exchange(lastScroll_, now);
    if (!scroller_.isScrolling()) return;
    scroller_.update(passed);
    followScroller();
    fScrolled_ = true;
}

void Room::onFrame() {
    scrollOn();
    if (std::exchange(fScrolled_, false)) {
        if (!scroller_.isScrolling()) updateAnimations();
        dispatchEvent(Event(UPDATE));
    }
    if (scroller_.isScrolling()) Loop::get().glide({this, &Room::scrollOn});
    roomActions_->update();
    if (world_) sort();
}

void Room::onCameraChange() { grid_->drawGrid(); }

// --- on the stage ---

void Room::addedToStage() {
    onResize();
    Container& view = world_->getApp();
    view.addChildAt(Ref<DisplayObject>(&getUIContainer()), view.childIndex(this) + 1);
    world_->showQuestHeads(uiSettings_->isQuestHeadsEnabled());
    if (roomScale_ != 1) setScale(roomScale_);
    if (entry_ && !entry_->useSlots()) setCameraViewport(entry_->getPosition());
}

void Room::onResize() {
    if (roomWidth_ == 0) roomWidth_ = std::ceil(Sprite::width());
    if (roomHeight_ == 0) roomHeight_ = SpriteStage2d::designHeight;
    scroller_.setRoomWidth(roomWidth_);
    setScrollX(scroller_.getX());
    // One that was made smaller still fills a wider window.
    if (scaleX() < 1) setScale(std::clamp(SpriteStage2d::window().width / roomWidth_, scaleX(), 1.0));
    dispatchEvent(Event(CHANGE_SCALE));  // in a smaller window people's names and words have larger letters
    fScrolled_ = true;
}

void Room::setWidth(double width) {
    roomWidth_ = width;
    onResize();
}

bool Room::ownHit(Point local) const {
    return std::abs(local.x) <= roomWidth_ / 2 && local.y >= 0 && local.y <= roomHeight_;
}

void Room::destroy() {
    if (!world_) return;
    Ref<Room> keep(this);
    xmlLoader_ = nullptr;
    EnterFrameHelper::removeListener({this, &Room::onFrame}, false);
    EnterFrameHelper::removeListener({this, &Room::onWalkMarker}, false);
    const Ref<WorldCamera>& camera = WorldCamera::getCam();
    camera->removeEventListener("onCameraChange", {this, &Room::onCameraChange});
    // The next room may have taken it already.
    if (camera->getCameraCoordinateSpace() == this) camera->setTargetCoordinateSpace(nullptr);
    pointer_->destroy();
    for (const auto& [name, shape] : assets_->getHintShapes()) world_->unregisterHint(name, *this);
    for (const char* pattern : {RoomHints::kHintNPC, RoomHints::kHintItem}) world_->unregisterHint(pattern, *this);
    hints_->destroy();
    if (roomActions_) roomActions_->destroy();
    sounds_->destroy();
    goldenKey_.remove();
    for (const Ref<RoomObject>& object : hidden_) object->destroy();
    hidden_.clear();
    assets_->destroy();
    layers_->destroy();
    chatBubbles_ = nullptr;
    radioSelector_ = nullptr;
    walkMarker_ = nullptr;
    entry_ = nullptr;
    fComplete_ = false;
    world_ = nullptr;
}

// --- layers ---

void Room::sortLayers() { layers_->restack(); }
void Room::sort() { layers_->sortByDepth(); }
Container& Room::getSorted() const { return layers_->sorted(); }
Container& Room::getUIContainer() const { return layers_->ui(); }

Container& Room::getNames() const { return layers_->names(); }
Container& Room::getChatBubbleContainer() const { return chatBubbles_ ? *chatBubbles_ : layers_->bubbles(); }

void Room::setChatBubbleLayer(int layer) {
    if (!chatBubbles_) {
        chatBubbles_ = make<RoomObject>();
        chatBubbles_->setName("chatBubbles");
    }
    chatBubbles_->setLayer(layer);
    layers_->place(chatBubbles_);
    sortLayers();
}

bool Room::inPlayerCondo() {
    return s_current && s_current->useridOwner_ && s_current->useridOwner_ == Interface::getUserID();
}

bool Room::isStore() const {
    return name().find("store") != std::string::npos || name().find("clothing") != std::string::npos;
}

// --- hints ---

bool Room::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    return world_ && hints_->placeHint(hint, text);
}

void Room::enableQuestHints() {
    for (const auto& [name, shape] : assets_->getHintShapes()) world_->registerHint(name, *this);
    world_->registerHint(RoomHints::kHintItem, *this);
}

}  // namespace zantalia
