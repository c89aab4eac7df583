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
    if (dynamic_cast<IWorldClientInit*>(item.get())) assets_->callWorldClientInit(*item);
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
    layers_->place(object);
    if (object->getLayer() == RoomObject::UI_LAYER) {
        object->disableCamera();
    } else if (object->getLayer() != RoomObject::SORTED_LAYER) {
        sortLayers();
    }
    pointer_->watch(*object);
    if (roomActions_) roomActions_->addActionsOf(*object);
    if (hints_->isWaitingForItem()) world_->updateHints();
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
            pointer_->unwatch(*object);
            if (roomActions_) roomActions_->removeActionsOf(*object);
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

std::vector<RoomObject*> Room::getItems() const { return layers_->objects(); }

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
    for (Container* ofPeople : {&layers_->shadows(), &layers_->names(), &layers_->bubbles()}) {
        hide(Ref<DisplayObject>(ofPeople));
    }
    hide(Ref<DisplayObject>(&layers_->dusk()));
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
    const double width = std::max<double>(kStageWidth, roomWidth_),
                 height = std::max<double>(kStageHeight, roomHeight_);
    auto picture = std::make_shared<Pixels>(int(width), int(height), 0xFFFFFFFF);
    drawBackground(*picture, Matrix::translation(width / 2, 0), depth, RoomObject::SORTED_LAYER);
    return picture;
}

// Where the window is wider or higher than the stage, wall and floor simply go on: each end is as its outermost strip.
void Room::extendEnds() {
    if (!world_) return;
    constexpr double kStrip = 6, kSoft = 4, kOver = 1;  // so far it lies on the room itself
    removeItemByName(kEnds);
    auto ends = make<RoomObject>();
    ends->setName(kEnds);
    ends->setLayer(kHouses);
    ends->setTouchable(false);
    const double left = -roomWidth_ / 2, right = roomWidth_ / 2;
    const Rect strips[] = {
        {left, 0, kStrip, roomHeight_},
        {right - kStrip, 0, kStrip, roomHeight_},
        {left, 0, roomWidth_, kStrip},
        {left, roomHeight_ - kStrip, roomWidth_, kStrip}};
    const Point moves[] = {{kOver - roomWidth_, 0}, {kStrip - kOver, 0}, {0, kOver - roomHeight_}, {0, kStrip - kOver}};
    for (int i = 0; i < 4; ++i) {
        const bool fSide = i < 2;
        const Rect& strip = strips[i];
        const Point scale = fSide ? Point{kStrip, kSoft} : Point{kSoft, kStrip};
        auto picture = std::make_shared<Pixels>(
            int(std::ceil(strip.width / scale.x)), int(std::ceil(strip.height / scale.y)), 0xFF000000 | Colors::Ink);
        drawBackground(*picture, Matrix::scaling(1 / scale.x, 1 / scale.y) * Matrix::translation(-strip.x, -strip.y),
                       kEverything, kHouses);
        auto end = ends->addChild(make<Bitmap>(picture));
        end->setScale(fSide ? roomWidth_ : scale.x, fSide ? scale.y : roomHeight_);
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
        hidden_.emplace_back(object);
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
    for (const Ref<RoomObject>& object : std::exchange(hidden_, {})) layers_->place(object);
    sortLayers();
}

// --- camera ---

// Names are larger on a phone, and so is the bar below them.
bool Room::hasLargeBar() const { return uiSettings_->isLargeBarEnabled() && TextHelper::isOnPhone(); }
double Room::raised() const { return hasLargeBar() ? 22 : 0; }

Rect Room::getInSight() const {
    const Rect window = SpriteStage2d::window();
    const double half = roomWidth_ * scaleX() / 2, middle = scroller_.getX();
    return Rect::fromEdges(std::max(window.x, middle - half), 0, std::min(window.right(), middle + half), kStageHeight);
}

double Room::getBottomInSight() const { return hasLargeBar() ? 597 : 611; }

void Room::scroll(const Position& position, int threshold, int speed) {
    scroller_.scrollTo(worldToScreen(position).x, threshold, speed);
}

void Room::setCameraViewport(const Position& position) {
    scroller_.jumpTo(worldToScreen(position).x);
    followScroller();
}

// On whole pixels of the screen: what stands still in the room is then drawn once, not anew for every part of a pixel.
void Room::followScroller() {
    setPosition(scroller_.getX(), scroller_.getY() - raised());
    if (!stage()) return;
    Point origin = parent()->localToGlobal(position());
    origin = parent()->globalToLocal({std::round(origin.x), std::round(origin.y)});
    setPosition(origin.x, origin.y);
    layers_->dusk().stay(getInSight());
}

bool Room::setScrollX(double x) {
    scroller_.setX(x);
    followScroller();
    return true;
}

bool Room::setScrollY(double y) {
    scroller_.setY(y);
    followScroller();
    return true;
}

double Room::getScrollX() const { return scroller_.getX(); }
bool Room::canScrollToX(double x) const { return scroller_.canScrollToX(x); }
void Room::enableScrolling(bool fEnabled) { scroller_.enable(fEnabled); }

void Room::adjustScale(double delta) {
    const double now = scaleX();
    const double above = kStageHeight / 2 * (1 - now), seen = SpriteStage2d::window().width;
    if (!scroller_.canScroll()) return;
    if (roomWidth_ <= seen + 20 || (above == 0 && y() > 0)) return;
    double next = now > 1 ? 1 : std::clamp(now + delta, 0.5, 1.0);
    if (roomWidth_ * next < seen) next = seen / roomWidth_;
    if (next != now) setScale(next);
}

void Room::setScale(double scale) {
    const double before = scaleX(), middle = kStageWidth / 2;
    const double x = middle + (scroller_.getX() - middle) * scale / before;
    DisplayObject::setScale(scale);
    scroller_.setScale(scale);
    setScrollY(kStageHeight / 2 * (1 - scale));
    setScrollX(x);
    drawBands();
    dispatchEvent(Event(CHANGE_SCALE));
    if (uiSettings_->isQuestHeadsEnabled()) world_->showQuestHeads(scale <= 1);
}

// Above and below a room that was made smaller.
void Room::drawBands() {
    auto& bands = static_cast<Sprite&>(getUIContainer()).graphics();
    bands.clear();
    const double scale = scaleX();
    if (scale >= 1) return;
    const double roomHeight = roomHeight_ * scale <= kStageHeight ? roomHeight_ : kStageHeight;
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
    const auto addressOf = [this](const std::string& file) { return RoomAssets::addressOf(url_, file); };
    sounds_->readFromXML(xml_, addressOf);
    if (sounds_->getStations().empty()) return;
    if (radioSelector_) {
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
        if (!radio || !world_) return;
        radioSelector_ = addChild(selector);
        selector->setX(-selector->width() / 2);
        radio->setStations(sounds_->getStations(), {sounds_.get(), &RoomSounds::playStation});
        radio->playStation(sounds_->getDefaultStation());
    };
    ComponentFactory::createComponent(module, nullptr, {this, loaded});
}

void Room::showRadioSelector() {
    if (auto* radio = dynamic_cast<IRadioSelector*>(radioSelector_.get())) radio->showUI();
}

void Room::updateSounds(const Position& listener) { sounds_->update(listener); }
void Room::enableSounds(bool fOn) { sounds_->enable(fOn); }
bool Room::isSoundEnabled() const { return sounds_->isEnabled(); }
bool Room::areSoundsKept() const { return sounds_->areKept(); }
bool Room::isSoundPlaying(const std::string& nameOrURL) const { return sounds_->isSoundPlaying(nameOrURL); }
Ref<RoomSound> Room::addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow) {
    return sounds_->addSound(name, url, duration, fLoadNow);
}
Ref<RoomSound> Room::playSound(const std::string& nameOrURL, double start, int loops, double volume) {
    return sounds_->playSound(nameOrURL, start, loops, volume);
}
Ref<RoomSound> Room::playGenderBasedSound(const std::string& nameOrURL, bool fHasFemale, bool fHasMale) {
    return sounds_->playGenderBasedSound(nameOrURL, fHasFemale, fHasMale);
}
void Room::stopSound(const std::string& nameOrURL) { sounds_->stopSound(nameOrURL); }
void Room::switchMusic(const std::string& file) { sounds_->switchMusic(file); }
void Room::addJukeboxMusic(const std::string& name, const std::string& url, unsigned duration) {
    sounds_->addSound(name, RoomAssets::addressOf(url_, url), duration ? int(duration) : -1);
}
Ref<RoomSound> Room::playJukeboxMusic(const std::string& name, double volume) {
    return sounds_->playJukeboxMusic(name, volume);
}

// --- actions and pointer ---

bool Room::startAction(const std::string& name, bool fCancelCurrent) {
    return roomActions_ && roomActions_->startAction(name, fCancelCurrent);
}

void Room::startCharacterDestinationAction(const Position& destination) {
    if (roomActions_) roomActions_->startCharacterDestinationAction(destination);
}

bool Room::clickAction(MouseEvent& event) {
    if (!roomActions_ || !fActions_ || event.shiftKey()) return false;
    return roomActions_->trigger("click", event.targetAs<DisplayObject>(), globalToLocal(event.stagePosition()));
}

void Room::setDefaultCursor(const std::string& name) { defaultCursor_ = name; }

void Room::setDefaultCursor(const Ref<DisplayObject>& picture) {
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->setCustomCursor(picture, "custom");
    defaultCursor_ = "custom";
}

// --- settings ---

int Room::getID() const { return Places::getPlaceID(name()); }
Point Room::getEffectsClockLocation() const { return uiSettings_->getEffectsClockLocation(); }
bool Room::isQuestHeadsEnabled() const { return uiSettings_->isQuestHeadsEnabled() && scaleX() <= 1; }
void Room::enableDigging(bool fOn) { uiSettings_->enableDigging(fOn); }
bool Room::isDiggingAllowed() const { return uiSettings_->isDiggingEnabled() && !hasSeats(); }
void Room::addGoldenKey(const std::string& imageURL) { goldenKey_.addToRoom(*this, imageURL); }
void Room::removeGoldenKey() { goldenKey_.remove(); }

}  // namespace zantalia
