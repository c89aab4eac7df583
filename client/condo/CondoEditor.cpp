#include "client/condo/CondoEditor.h"

#include "client/condo/BackgroundFurnitureObject.h"
#include "client/condo/CondoInfo.h"
#include "client/condo/CondoTheme.h"
#include "client/condo/JukeboxInterface.h"
#include "client/condo/PositionTween.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/condo/StereoPlaylist.h"
#include "client/condo/TextureFurnitureObject.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/rooms/PolygonObject.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPlaces.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Bitmap.h"
#include "runtime/Chance.h"
#include "runtime/PixelTools.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

static constexpr char kBackdrop[] = "background", kDoor[] = "door";

CondoEditor::CondoEditor(Container& uiParent, const Ref<WorldClientInterface>& world)
    : worldInterface_(world), uiParent_(uiParent), isFree_(CondoInfo::ownerID() == 0) {
    const Xml condo = world->getRoomXML().child("Condo");
    const auto made = [this](const Ref<IFurnitureObject>& object, const Ref<FurnitureItem>& item, bool fEdit) {
        onMade(object, item, fEdit);
    };
    furnitureFactory_ = make<FurnitureFactory>(FurnitureFactory::Made(this, made), condo.integer("type"), world);
    readFloor();
    if (condo["clouds"] == "true") addClouds();
}

CondoEditor::~CondoEditor() = default;

void CondoEditor::cleanup() {
    for (const Entry& entry : std::exchange(furniture_, {})) entry.object->destroy();
    listenToMoves(false);
    placingFurniture_ = nullptr;
    moves_.clear();
    startEditTimer_ = releaseTimer_ = nullptr;
    furnitureFactory_ = nullptr;
}

void CondoEditor::report(const char* type, const Ref<IFurnitureObject>& object) {
    dispatchEvent(CondoEditorEvent(type, object));
}

// --- the room ---

void CondoEditor::readFloor() {
    Room* room = worldInterface_->getRoom();
    condoElements_.clear();
    for (RoomObject* object : room->getItems()) condoElements_.emplace_back(object);
    // The backdrop shows colour, and takes no taps from the floor before it.
    if (RoomObject* backdrop = room->getItemByName(kBackdrop)) backdrop->setTouchable(false);
    std::vector<Position> corners = room->getPerimeter();
    if (corners.empty()) return;
    const auto [left, right] = std::ranges::minmax(corners, {}, &Position::a);
    const auto [front, back] = std::ranges::minmax(corners, {}, &Position::b);
    floor_ = {left.a, right.a, front.b, back.b};
}

std::vector<PlaneObject3D*> CondoEditor::planes() const {
    std::vector<PlaneObject3D*> found;
    for (const auto& object : condoElements_) {
        if (auto* plane = dynamic_cast<PlaneObject3D*>(object.get())) found.push_back(plane);
    }
    return found;
}

PlaneObject3D* CondoEditor::plane(std::string_view name) const {
    const auto all = planes();
    auto found = std::ranges::find(all, name, [](const PlaneObject3D* p) { return std::string_view(p->name()); });
    return found == all.end() ? nullptr : *found;
}

void CondoEditor::makeCondo() {
    Room* room = worldInterface_->getRoom();
    const Xml mondo = room->getXML().child("Mondo");
    if (!mondo || room->width() == mondo.integer("width")) return;
    const double delta = mondo.number("delta", 0);
    if (const Xml wide = mondo.child("Background"); wide && room->getItemByName(kBackdrop)) {
        room->removeItemByName(kBackdrop);
        auto backdrop = PolygonObject::readFromXML(wide);
        backdrop->setName(kBackdrop);
        room->addItem(backdrop, Position(backdrop->getPosition()), 1, 0);
        backdrop->update();
    }
    if (auto* door = dynamic_cast<PolygonObject*>(room->getItemByName(kDoor))) door->translate(delta / 2 + 25, 0, 0);
    // What lights a plane goes with it.
    const std::pair<const char*, double> moved[] = {
        {"left_wall", -delta},  {"left_light", -delta}, {"right_wall", delta},
        {"right_light", delta}, {"door_wall", delta},   {"door_floor", delta}};
    for (const auto& [name, by] : moved) {
        PlaneObject3D* wall = plane(name);
        if (!wall) continue;
        const Position& p = wall->getPosition();
        wall->setPosition(Position(p.a + by, p.b, p.c));
    }
    for (const char* name : {"back_wall", "back_light", "floor", "ground_light"}) {
        if (PlaneObject3D* wide = plane(name)) wide->setPlaneWidth(wide->getPlaneWidth() + 2 * delta);
    }
    const Floor f = floor_ = {floor_.left - delta, floor_.right + delta, floor_.front, floor_.back};
    room->enableScrolling(true);
    room->setPerimeter({{f.left, f.front}, {f.left, f.back}, {f.right, f.back}, {f.right, f.front}});
    room->setWidth(mondo.integer("width"));
    furnitureFactory_->setCondoType(mondo.integer("type"));
    readFloor();
    if (mondo["clouds"] == "true") addClouds();
}

void CondoEditor::addClouds() {
    constexpr double kCloudWidth = 300, kCloudHeight = 200;
    constexpr int kLayers = 5;
    for (const auto& object : condoElements_) {
        if (!object || object->getLayer() != 0) continue;
        const Rect area = object->localBounds();
        if (area.isEmpty()) return;
        auto sky = std::make_shared<Pixels>(int(area.width), int(area.height), 0xFFFFFFFF);
        PixelTools::fillClouds(*sky, kCloudWidth, kCloudHeight, kLayers, Chance::below(1000));
        auto clouds = make<Bitmap>(sky);
        clouds->setPosition(area.x, area.y);
        clouds->setBlendMode(BlendMode::Screen);
        object->addChild(clouds);
        return;
    }
}

// --- what is registered ---

std::vector<Ref<FurnitureObject>> CondoEditor::pieces() const {
    std::vector<Ref<FurnitureObject>> found;
    for (const Entry& entry : furniture_) {
        if (auto piece = as<FurnitureObject>(entry.object)) found.push_back(piece);
    }
    return found;
}

IFurnitureObject* CondoEditor::getFurnitureObjectForItem(const FurnitureItem& item) const {
    auto found = std::ranges::find(furniture_, &item, [](const Entry& e) { return e.item.get(); });
    return found == furniture_.end() ? nullptr : found->object.get();
}

Ref<FurnitureItem> CondoEditor::getFurnitureItemForObject(const IFurnitureObject* object) const {
    auto found = std::ranges::find(furniture_, object, [](const Entry& e) { return e.object.get(); });
    return found == furniture_.end() ? nullptr : found->item.lock();
}

SittableFurnitureObject* CondoEditor::getFurnitureObjectForSlot(int slot) const {
    for (const Entry& entry : furniture_) {
        auto* piece = dynamic_cast<SittableFurnitureObject*>(entry.object.get());
        if (piece && piece->hasSlot(slot)) return piece;
    }
    return nullptr;
}

bool CondoEditor::isWall(const DisplayObject* object) const {
    return std::ranges::any_of(
        planes(), [&](auto* p) { return p == object && p->name().find("wall") != p->name().npos; });
}
bool CondoEditor::isFloor(const DisplayObject* object) const {
    return std::ranges::any_of(
        planes(), [&](auto* p) { return p == object && p->name().find("floor") != p->name().npos; });
}
bool CondoEditor::isTheme(const DisplayObject* object) {
    while (object && !dynamic_cast<const ThemePart*>(object)) object = object->parent();
    return object;
}

// --- showing and taking away ---

void CondoEditor::addFurnitureItem(const Ref<FurnitureItem>& item, bool fEdit, bool fReplace) {
    Ref<IFurnitureObject> known(getFurnitureObjectForItem(*item));
    if (furnitureFactory_->isInQueue(*item)) return;
    if (placingFurniture_ && known == static_cast<IFurnitureObject*>(placingFurniture_.get())) return;
    if (known && !fReplace) return apply(known, item, fEdit);
    furnitureFactory_->create(item, fEdit ? FurnitureObject::kAllViews : item->getView(), fEdit);
}

void CondoEditor::onMade(const Ref<IFurnitureObject>& object, const Ref<FurnitureItem>& item, bool fEdit) {
    if (!furnitureFactory_) return;
    if (!object) {
        const FString reason = furnitureFactory_->getLastError();
        Output::error(item->getName().toString() + " " + reason.toString());
        dispatchEvent(CondoRefusedEvent(item, reason, fEdit));
        return;
    }
    auto known = std::ranges::find(furniture_, item.get(), [](const Entry& e) { return e.item.get(); });
    if (known == furniture_.end()) {
        furniture_.push_back({item, object});
    } else if (Ref<IFurnitureObject> before = std::exchange(known->object, object)) {
        if (auto piece = as<FurnitureObject>(before)) {
            updateWalkableArea(*piece, true);
            moves_.erase(piece.get());
        }
        before->destroy();
    }
    if (auto piece = as<FurnitureObject>(object)) {
        piece->setTouchable(!fEdit && (!isFree_ || piece->hasBehavior()));
        if (item->location_ == "tabl") piece->setPlacement(FurnitureObject::kStackBottom);
    }
    apply(object, item, fEdit);
}

void CondoEditor::apply(const Ref<IFurnitureObject>& object, const Ref<FurnitureItem>& item, bool fEdit) {
    if (auto texture = as<TextureFurnitureObject>(object)) return applyTexture(*texture, *item);
    if (auto background = as<BackgroundFurnitureObject>(object)) return applyBackground(*background);
    if (auto theme = as<CondoTheme>(object)) return applyTheme(*theme);
    if (auto pack = as<StereoPlaylist>(object)) return JukeboxInterface::addPlaylist(pack);
    auto piece = as<FurnitureObject>(object);
    placeFurnitureInRoom(piece, item, fEdit);
    PlaneObject3D* wall = plane("back_wall");
    if (DisplayObject* mask = piece->getMask(); mask && wall && piece->parent()) {
        wall->addMask(Ref<DisplayObject>(mask));
        piece->update();
    }
}

void CondoEditor::loadMissing() {
    furnitureFactory_->retry();
    for (const auto& piece : pieces()) piece->loadMissing();
}

void CondoEditor::removeFurnitureItem(const Ref<FurnitureItem>& item) {
    const Ref<IFurnitureObject> object(getFurnitureObjectForItem(*item));
    furnitureFactory_->forget(*item);
    if (!object) return Output::trace("attempt to remove furniture item that doesn't exist");
    if (auto texture = as<TextureFurnitureObject>(object)) {
        if (removeTexture(*texture, item->location_)) report(CondoEditorEvent::REMOVED, object);
    } else if (auto background = as<BackgroundFurnitureObject>(object)) {
        const bool fShown = !background->getImages().empty();
        background->remove();
        report(CondoEditorEvent::REMOVED, object);
        if (fShown) showOwnView();
    } else if (as<CondoTheme>(object)) {
        removeThemes();
    } else if (auto pack = as<StereoPlaylist>(object)) {
        JukeboxInterface::removePlaylist(pack);
    } else {
        removeFurniture(as<FurnitureObject>(object));
    }
    std::erase_if(furniture_, [&](const Entry& entry) { return entry.object == object; });
    const auto table = as<FurnitureObject>(object);
    if (table && table->getPlacement() == FurnitureObject::kStackBottom) goneTables_.push_back(table);
}

void CondoEditor::removeFurniture(const Ref<FurnitureObject>& piece) {
    Ref<FurnitureObject> keep = piece;
    updateWalkableArea(*piece, true);
    moves_.erase(piece.get());
    piece->endMove();
    piece->setFilters({});
    piece->setColorTransform({});
    if (Room* room = worldInterface_->getRoom()) room->removeItemByName(piece->name());
    piece->removeFromParent();
    PlaneObject3D* wall = plane("back_wall");
    if (DisplayObject* mask = piece->getMask(); mask && wall) wall->removeMask(Ref<DisplayObject>(mask));
    if (placingFurniture_ == piece) {
        exitEditMode_ = false;
        JukeboxInterface::enable(true);
        listenToMoves(false);
        placingFurniture_ = nullptr;
        if (!editMode_) worldInterface_->enableMouse(true);
        updateFurnitureCursor();
        for (const auto& other : pieces()) other->setTouchable(true);
    }
    dropSoon();
    report(CondoEditorEvent::REMOVED, piece);
}

void CondoEditor::updateFurnitureCursor(FurnitureObject* piece) {
    if (!piece) {
        for (const auto& each : pieces()) updateFurnitureCursor(each.get());
        return;
    }
    std::string cursor = "pointer";
    const Ref<FurnitureItem> item = getFurnitureItemForObject(piece);
    if (placingFurniture_ || editMode_) {
        if (item && item->canEdit()) cursor = "wrench";
    } else if (!fInspects_ && !piece->getFunctionCursor().empty()) {
        cursor = piece->getFunctionCursor();
    }
    piece->setCursor(cursor);
}

}  // namespace zantalia
