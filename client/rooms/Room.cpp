#include "client/rooms/Room.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/LoadHelper.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/URLHelper.h"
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

static constexpr double kGivesUpAfter = 60000;

Room::Room(RoomWorld& world, std::string url, std::string name, int useridOwner, RoomDetails details)
    : m_world(&world),
      m_url(std::move(url)),
      m_useridOwner(useridOwner),
      m_details(std::move(details)),
      m_layers(std::make_unique<RoomLayers>(*this)),
      m_pointer(make<RoomPointer>(*this, m_layers->ui())),
      m_grid(make<RoomGridComplex>(*WorldCamera::getCam())),
      m_sounds(make<RoomSounds>(world)),
      m_uiSettings(make<RoomUISettings>()) {
    setName(std::move(name));
    runtime::movesUnderTaps(*this);
    m_layers->setGridDrawing(m_grid->getDisplayObject());
    m_assets = make<RoomAssets>(*this, *m_layers, *m_pointer, RoomAssets::Complete(this, &Room::completeLoading));
    m_hints = make<RoomHints>(*this, m_assets->getHintShapes());
    WorldCamera::getCam()->setTargetCoordinateSpace(this);
    setPosition(m_scroller.getX(), m_scroller.getY());
}

Room::~Room() = default;

// --- loading ---

void Room::load() {
    m_assets->createPartyModules();
    m_startTime = m_lastProgressTime = Clock::now();
    loadDescription();
}

void Room::loadDescription() {
    const std::string address = URLHelper::urlWithVersion(m_url + "/room.xml");
    m_xmlLoader = make<HttpRequest>(address);
    m_xmlLoader->setLargest(HttpRequest::kLargestText);
    m_xmlLoader->setTimeout(LoadHelper::kPatience);
    m_xmlLoader->listen("complete", this, &Room::onDescription);
    for (const char* error : {"ioError", "securityError"}) {
        m_xmlLoader->listen(error, this, [this] {
            if (!m_again.later(m_xmlLoader->status(), {this, &Room::loadDescription})) onFailed();
        });
    }
    Output::debug("Room::load loading xml: " + address);
    m_xmlLoader->start();
}

void Room::onFailed() {
    Output::debug("error loading " + m_url + "/room.xml");
    m_xmlLoader = nullptr;
    m_fFailed = true;
}

void Room::onDescription() {
    std::string error;
    const Xml xml = Xml::parse(m_xmlLoader->text(), &error);
    if (!xml) {
        Output::warn("The description of " + m_url + " can't be read: " + error);
        return onFailed();
    }
    m_xmlLoader = nullptr;
    m_xml = xml;
    m_type = xml["type"] == "game" ? RoomType::kGame : RoomType::kTown;
    try {
        read(xml);
    } catch (const std::exception& fault) {
        Output::warn("XML parse error" + m_url + ": " + fault.what());
    }
    if (!m_world) return;
    sortLayers();
    if (m_url.find("catacomb") != std::string::npos) getSorted().setColorTransform({0.5, 0.5, 0.5});
    m_assets->close();
}

// In this order: things are placed by the camera, the world looks at the description before any of them is made.
void Room::read(const Xml& xml) {
    m_characterSettings.readFromXML(xml);
    m_roomWidth = xml.integer("width");
    m_roomHeight = xml.integer("height");
    m_scroller.setRoomWidth(m_roomWidth);
    const double scale = xml.number("scale", 1);
    m_roomScale = std::isfinite(scale) && scale != 0 ? scale : 1;
    m_world->onRoomXMLLoaded(xml);
    readPlaces(xml);
    readCamera(xml);
    m_scroller.readFromXML(xml.child("scroll"));
    m_uiSettings->readFromXML(xml);
    setScrollY(-raised());
    m_slots.readFromXML(xml.child("Slots"));
    m_throwSettings.readFromXML(xml);
    m_goldenKey.readFromXML(xml);
    m_customUniform.readFromXML(xml.children("CustomUniform"));
    readAnimations(xml);
    BuyFood::readFromXML(xml);
    createGrid();
    m_assets->createAssets(xml);
    m_assets->createShapes(xml);
    m_assets->createPlanes(xml);
}

void Room::readPlaces(const Xml& xml) {
    for (const Xml& person : xml.children("Person")) {
        RoomEntryLocation entry(person);
        const bool fDefault = entry.from() == "default";
        m_entries.insert(fDefault ? m_entries.begin() : m_entries.end(), std::move(entry));
    }
    for (const Xml& section : xml.children("Seats")) {
        for (const Xml& seat : section.children("Seat")) m_seats.emplace_back(seat);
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
                m_animations.push_back({animation["female_url"], animation["male_url"], animation["name"],
                                        kind == std::string_view("AnimationSequence")});
            }
        }
    }
}

double Room::getLoadProgress() const {
    return m_fComplete ? 1 : m_assets ? std::min(m_assets->getProgress(), 0.999) : 0;
}

bool Room::hasFailed() {
    const double progress = getLoadProgress();
    if (std::exchange(m_lastProgress, progress) != progress) m_lastProgressTime = Clock::now();
    const bool fLoading = m_startTime > 0 && progress < 1;
    return m_fFailed || (fLoading && Clock::now() - m_lastProgressTime > kGivesUpAfter);
}

void Room::completeLoading() {
    m_fComplete = true;
    m_totalLoadTime = int(Clock::now() - m_startTime);
    m_lastScroll = Clock::now();
    EnterFrameHelper::addListener({this, &Room::onFrame});
    WorldCamera::getCam()->listen("onCameraChange", this, &Room::onCameraChange);
    m_roomActions = make<RoomActions>(*this, m_xml.children("Actions"));
    m_pointer->start();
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
    const double now = Clock::now(), passed = now - std::exchange(m_lastScroll, now);
    if (!m_scroller.isScrolling()) return;
    m_scroller.update(passed);
    followScroller();
    m_fScrolled = true;
}

void Room::onFrame() {
    scrollOn();
    if (std::exchange(m_fScrolled, false)) {
        if (!m_scroller.isScrolling()) updateAnimations();
        dispatchEvent(Event(UPDATE));
    }
    if (m_scroller.isScrolling()) Loop::get().glide({this, &Room::scrollOn});
    m_roomActions->update();
    if (m_world) sort();
}

void Room::onCameraChange() { m_grid->drawGrid(); }

// --- on the stage ---

void Room::addedToStage() {
    onResize();
    Container& view = m_world->getApp();
    view.addChildAt(Ref<DisplayObject>(&getUIContainer()), view.childIndex(this) + 1);
    m_world->showQuestHeads(m_uiSettings->isQuestHeadsEnabled());
    if (m_roomScale != 1) setScale(m_roomScale);
    if (m_entry && !m_entry->useSlots()) setCameraViewport(m_entry->getPosition());
}

void Room::onResize() {
    if (m_roomWidth == 0) m_roomWidth = std::ceil(Sprite::width());
    if (m_roomHeight == 0) m_roomHeight = SpriteStage2d::designHeight;
    m_scroller.setRoomWidth(m_roomWidth);
    setScrollX(m_scroller.getX());
    m_fScrolled = true;
}

void Room::setWidth(double width) {
    m_roomWidth = width;
    onResize();
}

bool Room::ownHit(Point local) const {
    return std::abs(local.x) <= m_roomWidth / 2 && local.y >= 0 && local.y <= m_roomHeight;
}

void Room::destroy() {
    if (!m_world) return;
    Ref<Room> keep(this);
    m_xmlLoader = nullptr;
    EnterFrameHelper::removeListener({this, &Room::onFrame}, false);
    EnterFrameHelper::removeListener({this, &Room::onWalkMarker}, false);
    const Ref<WorldCamera>& camera = WorldCamera::getCam();
    camera->removeEventListener("onCameraChange", {this, &Room::onCameraChange});
    // The next room may have taken it already.
    if (camera->getCameraCoordinateSpace() == this) camera->setTargetCoordinateSpace(nullptr);
    m_pointer->destroy();
    for (const auto& [name, shape] : m_assets->getHintShapes()) m_world->unregisterHint(name, *this);
    for (const char* pattern : {RoomHints::kHintNPC, RoomHints::kHintItem}) m_world->unregisterHint(pattern, *this);
    m_hints->destroy();
    if (m_roomActions) m_roomActions->destroy();
    m_sounds->destroy();
    m_goldenKey.remove();
    for (const Ref<RoomObject>& object : m_hidden) object->destroy();
    m_hidden.clear();
    m_assets->destroy();
    m_layers->destroy();
    m_chatBubbles = nullptr;
    m_radioSelector = nullptr;
    m_walkMarker = nullptr;
    m_entry = nullptr;
    m_fComplete = false;
    m_world = nullptr;
}

// --- layers ---

void Room::sortLayers() { m_layers->restack(); }
void Room::sort() { m_layers->sortByDepth(); }
Container& Room::getSorted() const { return m_layers->sorted(); }
Container& Room::getUIContainer() const { return m_layers->ui(); }

Container& Room::getNames() const { return m_layers->names(); }
Container& Room::getChatBubbleContainer() const { return m_chatBubbles ? *m_chatBubbles : m_layers->bubbles(); }

void Room::setChatBubbleLayer(int layer) {
    if (!m_chatBubbles) {
        m_chatBubbles = make<RoomObject>();
        m_chatBubbles->setName("chatBubbles");
    }
    m_chatBubbles->setLayer(layer);
    m_layers->place(m_chatBubbles);
    sortLayers();
}

bool Room::inPlayerCondo() {
    return s_current && s_current->m_useridOwner && s_current->m_useridOwner == Interface::getUserID();
}

bool Room::isStore() const {
    return name().find("store") != std::string::npos || name().find("clothing") != std::string::npos;
}

// --- hints ---

bool Room::placeHint(const Ref<DisplayObject>& hint, const std::string& text) {
    return m_world && m_hints->placeHint(hint, text);
}

void Room::enableQuestHints() {
    for (const auto& [name, shape] : m_assets->getHintShapes()) m_world->registerHint(name, *this);
    m_world->registerHint(RoomHints::kHintItem, *this);
}

}  // namespace zantalia
