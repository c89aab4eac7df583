// What is put into a room while somebody is in it, and how it is seen and heard.
#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/rooms/Dusk.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/RoomAssets.h"
#include "client/rooms/RoomHints.h"
#include "client/rooms/RoomLayers.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomPointer.h"
#include "client/rooms/RoomSounds.h"
#include "client/rooms/RoomUISettings.h"
#include "client/rooms/RoomWorld.h"
#include "client/shell/Places.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"
#include "client/world/RoomObject3D.h"
#include "client/world/RoomSound.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCursor.h"
#include "runtime/Bitmap.h"
#include "runtime/InputEvents.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr double kStageWidth = SpriteStage2d::designWidth;
static constexpr double kStageHeight = SpriteStage2d::designHeight;
static constexpr int kHouses = 29;  // and walls; what hangs on them, stands before them or walks there lies higher
static constexpr double kEverything = 1e9;
static constexpr char kBackSnap[] = "back-snap", kEnds[] = "ends";

// --- things ---

Ref<RoomObject> Room::addItem(const Ref<DisplayObject>& item, const Position& position, double scale, int layer) {
    if (dynamic_cast<IWorldClientInit*>(item.get())) m_assets->callWorldClientInit(*item);
    auto object = as<RoomObject3D>(item);
    if (!object && layer == RoomObject::SORTED_LAYER && dynamic_cast<IDepth*>(item.get())) {
        getSorted().addChild(item);
        return nullptr;
    }
    if (!object) {
        object = make<RoomObject3D>(position, scale);
        object->setName(item->name());
        object->add(item);
        auto bitmap = as<Bitmap>(item);
        if (bitmap) bitmap->setSmoothing(true);
        if (bitmap || item->className().starts_with("Cursor")) object->setTouchable(false);
    }
    object->setLayer(layer);
    object->setPosition(position);
    return placeItem(object);
}

Ref<RoomObject> Room::placeItem(const Ref<RoomObject>& object) {
    m_layers->place(object);
    if (object->getLayer() == RoomObject::UI_LAYER) {
        object->disableCamera();
    } else if (object->getLayer() != RoomObject::SORTED_LAYER) {
        sortLayers();
    }
    m_pointer->watch(*object);
    if (m_roomActions) m_roomActions->addActionsOf(*object);
    if (m_hints->isWaitingForItem()) m_world->updateHints();
    return object;
}

Ref<RoomObject> Room::addItemXY(const Ref<DisplayObject>& item, int x, int y, int depth, int layer) {
    const WorldCamera& camera = *WorldCamera::getCam();
    const double ratio = camera.getDistanceRatio(depth);
    if (ratio == 0) Output::warn("An item for the room would lie behind the viewer: " + item->name());
    const double own = layer == RoomObject::UI_LAYER ? item->scaleX() : 1;
    return addItem(item, screen2Dto3D(x, y, depth), ratio > 0 ? own / ratio : 1, layer);
}

Ref<DisplayObject> Room::removeItemByName(const std::string& name) {
    for (Container* holder : {static_cast<Container*>(this), &getSorted(), &getUIContainer()}) {
        Ref<DisplayObject> found = holder->childByName(name);
        if (!found) continue;
        found->removeFromParent();
        if (auto object = as<RoomObject>(found)) {
            m_pointer->unwatch(*object);
            if (m_roomActions) m_roomActions->removeActionsOf(*object);
        }
        return found;
    }
    return nullptr;
}

RoomObject* Room::getItemByName(const std::string& name) const {
    for (const Container* holder : {static_cast<const Container*>(this), static_cast<const Container*>(&getSorted()),
                                    static_cast<const Container*>(&getUIContainer())}) {
        if (auto* found = dynamic_cast<RoomObject*>(holder->childByName(name))) return found;
    }
    return nullptr;
}

std::vector<RoomObject*> Room::getItems() const { return m_layers->objects(); }

void Room::updateAnimations() {
    for (RoomObject* object : getItems()) object->updateAnimation();
}

// --- one picture for the background ---

void Room::drawBackground(Pixels& picture, const Matrix& matrix, double depth, int layer) {
    std::vector<Ref<DisplayObject>> hidden;
    const auto hide = [&](const Ref<DisplayObject>& child) {
        if (!child->visible()) return;
        child->setVisible(false);
        hidden.push_back(child);
    };
    for (Container* ofPeople : {&m_layers->shadows(), &m_layers->names(), &m_layers->bubbles()}) {
        hide(Ref<DisplayObject>(ofPeople));
    }
    hide(Ref<DisplayObject>(&m_layers->dusk()));
    for (const Ref<DisplayObject>& child : children()) {
        auto* object = dynamic_cast<RoomObject*>(child.get());
        if (object && object->getLayer() > layer) hide(child);
    }
    for (const Ref<DisplayObject>& child : getSorted().children()) {
        auto* thing = dynamic_cast<IDepth*>(child.get());
        if (dynamic_cast<RoomPerson*>(child.get()) || (thing && thing->getDepth() < depth)) hide(child);
    }
    PixelTools::draw(picture, *this, matrix);
    picture.setOpaque(true);
    for (const Ref<DisplayObject>& child : hidden) child->setVisible(true);
}

std::shared_ptr<Pixels> Room::snapshotBackground(double depth) {
    const double width = std::max<double>(kStageWidth, m_roomWidth),
                 height = std::max<double>(kStageHeight, m_roomHeight);
    auto picture = std::make_shared<Pixels>(int(width), int(height), 0xFFFFFFFF);
    drawBackground(*picture, Matrix::translation(width / 2, 0), depth, RoomObject::SORTED_LAYER);
    return picture;
}

// Where the window is wider or higher than the stage, wall and floor simply go on: each end is as its outermost strip.
void Room::extendEnds() {
    if (!m_world) return;
    constexpr double kStrip = 6, kSoft = 4, kOver = 1;  // so far it lies on the room itself
    removeItemByName(kEnds);
    auto ends = make<RoomObject>();
    ends->setName(kEnds);
    ends->setLayer(kHouses);
    ends->setTouchable(false);
    const double left = -m_roomWidth / 2, right = m_roomWidth / 2;
    const Rect strips[] = {
        {left, 0, kStrip, m_roomHeight},
        {right - kStrip, 0, kStrip, m_roomHeight},
        {left, 0, m_roomWidth, kStrip},
        {left, m_roomHeight - kStrip, m_roomWidth, kStrip}};
    const Point moves[] = {
        {kOver - m_roomWidth, 0}, {kStrip - kOver, 0}, {0, kOver - m_roomHeight}, {0, kStrip - kOver}};
    for (int i = 0; i < 4; ++i) {
        const bool fSide = i < 2;
        const Rect& strip = strips[i];
        const Point scale = fSide ? Point{kStrip, kSoft} : Point{kSoft, kStrip};
        auto picture = std::make_shared<Pixels>(
            int(std::ceil(strip.width / scale.x)), int(std::ceil(strip.height / scale.y)), 0xFF000000 | Colors::Ink);
        drawBackground(*picture, Matrix::scaling(1 / scale.x, 1 / scale.y) * Matrix::translation(-strip.x, -strip.y),
                       kEverything, kHouses);
        auto end = ends->addChild(make<Bitmap>(picture));
        end->setScale(fSide ? m_roomWidth : scale.x, fSide ? scale.y : m_roomHeight);
        end->setPosition(strip.x + moves[i].x, strip.y + moves[i].y);
    }
    placeItem(ends);
}

void Room::replaceBackgroundWithBitmap(double depth) {
    removeBackgroundBitmap();
    for (const Ref<DisplayObject>& child : getSorted().children()) {
        auto* object = dynamic_cast<RoomObject*>(child.get());
        if (!object || dynamic_cast<RoomPerson*>(child.get())) continue;
        if (object->hasActions() || object->hasEventListener("click")) depth = std::max(depth, object->getDepth() + 1);
    }
    auto bitmap = make<Bitmap>(snapshotBackground(depth));
    for (RoomObject* object : getItems()) {
        const bool fBehind =
            object->parent() == this ? object->getLayer() < RoomObject::SORTED_LAYER : object->getDepth() > depth;
        if (!object->visible() || !fBehind) continue;
        m_hidden.emplace_back(object);
        object->removeFromParent();
    }
    auto snap = make<RoomObject>();
    snap->setName(kBackSnap);
    snap->setLayer(RoomObject::SORTED_LAYER - 1);
    snap->add(bitmap);
    bitmap->setX(-bitmap->width() / 2);
    addChildAt(snap, 0);
}

void Room::removeBackgroundBitmap() {
    if (!removeItemByName(kBackSnap)) return;
    for (const Ref<RoomObject>& object : std::exchange(m_hidden, {})) m_layers->place(object);
    sortLayers();
}

// --- camera ---

// Names are larger on a phone, and so is the bar below them.
bool Room::hasLargeBar() const { return m_uiSettings->isLargeBarEnabled() && TextHelper::isOnPhone(); }
double Room::raised() const { return hasLargeBar() ? 22 : 0; }

Rect Room::getInSight() const {
    const Rect window = SpriteStage2d::window();
    const double half = m_roomWidth * scaleX() / 2, middle = m_scroller.getX();
    return Rect::fromEdges(std::max(window.x, middle - half), 0, std::min(window.right(), middle + half), kStageHeight);
}

double Room::getBottomInSight() const { return hasLargeBar() ? 597 : 611; }

void Room::scroll(const Position& position, int threshold, int speed) {
    m_scroller.scrollTo(worldToScreen(position).x, threshold, speed);
}

void Room::setCameraViewport(const Position& position) {
    m_scroller.jumpTo(worldToScreen(position).x);
    followScroller();
}

// On whole pixels of the screen: what stands still in the room is then drawn once, not anew for every part of a pixel.
void Room::followScroller() {
    setPosition(m_scroller.getX(), m_scroller.getY());
    if (!stage()) return;
    Point origin = parent()->localToGlobal(position());
    origin = parent()->globalToLocal({std::round(origin.x), std::round(origin.y)});
    setPosition(origin.x, origin.y);
    m_layers->dusk().stay(getInSight());
}

bool Room::setScrollX(double x) {
    m_scroller.setX(x);
    followScroller();
    return true;
}

bool Room::setScrollY(double y) {
    m_scroller.setY(y);
    followScroller();
    return true;
}

double Room::getScrollX() const { return m_scroller.getX(); }
bool Room::canScrollToX(double x) const { return m_scroller.canScrollToX(x); }
void Room::enableScrolling(bool fEnabled) { m_scroller.enable(fEnabled); }

void Room::adjustScale(double delta) {
    const double now = scaleX();
    const double above = kStageHeight / 2 * (1 - now), seen = SpriteStage2d::window().width;
    if (!m_scroller.canScroll()) return;
    if (m_roomWidth <= seen + 20 || (above == 0 && y() > 0)) return;
    double next = now > 1 ? 1 : std::clamp(now + delta, 0.5, 1.0);
    if (m_roomWidth * next < seen) next = seen / m_roomWidth;
    if (next != now) setScale(next);
}

void Room::setScale(double scale) {
    const double before = scaleX(), middle = kStageWidth / 2;
    const double x = middle + (m_scroller.getX() - middle) * scale / before;
    DisplayObject::setScale(scale);
    m_scroller.setScale(scale);
    setScrollY(kStageHeight / 2 * (1 - scale) - raised());
    setScrollX(x);
    drawBands();
    dispatchEvent(Event(CHANGE_SCALE));
    if (m_uiSettings->isQuestHeadsEnabled()) m_world->showQuestHeads(scale <= 1);
}

// Above and below a room that was made smaller.
void Room::drawBands() {
    auto& bands = static_cast<Sprite&>(getUIContainer()).graphics();
    bands.clear();
    const double scale = scaleX();
    if (scale >= 1) return;
    const double roomHeight = m_roomHeight * scale <= kStageHeight ? m_roomHeight : kStageHeight;
    const double height = (kStageHeight - roomHeight * scale) / 2;
    const Rect window = SpriteStage2d::window();
    for (bool fBelow : {false, true}) {
        const double edge = fBelow ? kStageHeight : 0, inner = fBelow ? kStageHeight - height : height;
        Paint paint;
        paint.kind = Paint::Linear;
        paint.matrix = {0, inner - edge, edge - inner, 0, 0, edge};
        paint.stops = {{0, 0xFF555555}, {1, 0xFF000000}};
        bands.beginFill(paint);
        bands.drawRect(window.x, std::min(edge, inner), window.width, height);
        bands.endFill();
    }
}

// --- sounds ---

void Room::initializeSounds() {
    const auto addressOf = [this](const std::string& file) { return RoomAssets::addressOf(m_url, file); };
    m_sounds->readFromXML(m_xml, addressOf);
    if (m_sounds->getStations().empty()) return;
    if (m_radioSelector) {
        showRadioSelector();
    } else {
        makeRadioSelector();
    }
}

void Room::makeRadioSelector() {
    const std::string module = Interface::imagePathOffset() + "i/shared/radio/radio_selector";
    if (!ComponentFactory::isRegistered(module)) return;
    const auto loaded = [this](const Ref<DisplayObject>& selector) {
        auto* radio = dynamic_cast<IRadioSelector*>(selector.get());
        if (!radio || !m_world) return;
        m_radioSelector = addChild(selector);
        selector->setX(-selector->width() / 2);
        radio->setStations(m_sounds->getStations(), {m_sounds.get(), &RoomSounds::playStation});
        radio->playStation(m_sounds->getDefaultStation());
    };
    ComponentFactory::createComponent(module, nullptr, {this, loaded});
}

void Room::showRadioSelector() {
    if (auto* radio = dynamic_cast<IRadioSelector*>(m_radioSelector.get())) radio->showUI();
}

void Room::updateSounds(const Position& listener) { m_sounds->update(listener); }
void Room::enableSounds(bool fOn) { m_sounds->enable(fOn); }
bool Room::isSoundEnabled() const { return m_sounds->isEnabled(); }
bool Room::areSoundsKept() const { return m_sounds->areKept(); }
bool Room::isSoundPlaying(const std::string& nameOrURL) const { return m_sounds->isSoundPlaying(nameOrURL); }
Ref<RoomSound> Room::addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow) {
    return m_sounds->addSound(name, url, duration, fLoadNow);
}
Ref<RoomSound> Room::playSound(const std::string& nameOrURL, double start, int loops, double volume) {
    return m_sounds->playSound(nameOrURL, start, loops, volume);
}
Ref<RoomSound> Room::playGenderBasedSound(const std::string& nameOrURL, bool fHasFemale, bool fHasMale) {
    return m_sounds->playGenderBasedSound(nameOrURL, fHasFemale, fHasMale);
}
void Room::stopSound(const std::string& nameOrURL) { m_sounds->stopSound(nameOrURL); }
void Room::switchMusic(const std::string& file) { m_sounds->switchMusic(file); }
void Room::addJukeboxMusic(const std::string& name, const std::string& url, unsigned duration) {
    m_sounds->addSound(name, RoomAssets::addressOf(m_url, url), duration ? int(duration) : -1);
}
Ref<RoomSound> Room::playJukeboxMusic(const std::string& name, double volume) {
    return m_sounds->playJukeboxMusic(name, volume);
}

// --- actions and pointer ---

bool Room::startAction(const std::string& name, bool fCancelCurrent) {
    return m_roomActions && m_roomActions->startAction(name, fCancelCurrent);
}

void Room::startCharacterDestinationAction(const Position& destination) {
    if (m_roomActions) m_roomActions->startCharacterDestinationAction(destination);
}

bool Room::clickAction(MouseEvent& event) {
    if (!m_roomActions || !m_fActions || event.shiftKey()) return false;
    return m_roomActions->trigger("click", event.targetAs<DisplayObject>(), globalToLocal(event.stagePosition()));
}

void Room::setDefaultCursor(const std::string& name) { m_defaultCursor = name; }

void Room::setDefaultCursor(const Ref<DisplayObject>& picture) {
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->setCustomCursor(picture, "custom");
    m_defaultCursor = "custom";
}

// --- settings ---

int Room::getID() const { return Places::getPlaceID(name()); }
Point Room::getEffectsClockLocation() const { return m_uiSettings->getEffectsClockLocation(); }
bool Room::isQuestHeadsEnabled() const { return m_uiSettings->isQuestHeadsEnabled() && scaleX() <= 1; }
void Room::enableDigging(bool fOn) { m_uiSettings->enableDigging(fOn); }
bool Room::isDiggingAllowed() const { return m_uiSettings->isDiggingEnabled() && !hasSeats(); }
void Room::addGoldenKey(const std::string& imageURL) { m_goldenKey.addToRoom(*this, imageURL); }
void Room::removeGoldenKey() { m_goldenKey.remove(); }

}  // namespace zantalia
