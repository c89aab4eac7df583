/*
 * Passes calls on to the room that was loaded last, for code that may hold on to it longer than
 * the room lives. The wrapper is put into a static when a room is set, and a player reset empties
 * it. Getters check the room on each call and answer with a neutral value once it is gone: empty
 * text, 0, an empty list, or a scale of 1. Setters then do nothing.
 */
#include "client/world/WorldRoom.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/world/RoomObject.h"
#include "client/world/RoomSound.h"

namespace zantalia {

static Ref<WorldRoom> lastLoadedRoom;
// Must stay in place with the static above, or the next player would start with the last one's
// room.
static const PlayerReset::Entry kForgetRoom([] { lastLoadedRoom = nullptr; });

const Ref<WorldRoom>& WorldRoom::currentRoom() {
    return lastLoadedRoom;
}
void WorldRoom::setCurrentRoom(Room* room) {
    // A new wrapper is made each time, so those handed out before still belong to their old room.
    // With a null room, currentRoom() gives a wrapper without a room, not a null Ref.
    lastLoadedRoom = runtime::make<WorldRoom>(room);
}
bool WorldRoom::inPlayerCondo() {
    // The owner is tested against 0 first. Otherwise a room without an owner would count as home
    // while the user number is 0 as well.
    return lastLoadedRoom && lastLoadedRoom->getOwner() && lastLoadedRoom->getOwner() == Interface::getUserID();
}

WorldRoom::WorldRoom(Room* room) : room_(room) {}

std::string WorldRoom::getURL() const {
    return room_ ? room_->getURL() : "";
}
std::string WorldRoom::getName() const {
    return room_ ? room_->name() : "";
}
int WorldRoom::getID() const {
    return room_ ? room_->getID() : 0;
}
int WorldRoom::getOwner() const {
    return room_ ? room_->getOwner() : 0;
}
runtime::Xml WorldRoom::getXML() const {
    return room_ ? room_->getXML() : runtime::Xml();
}
RoomDetails WorldRoom::getDetails() const {
    return room_ ? room_->getDetails() : RoomDetails();
}
bool WorldRoom::isRevealed() const {
    // Being visible isn't enough: the room must also be on the stage.
    return room_ && room_->stage() && room_->visible();
}

// --- things ---

Ref<RoomObject> WorldRoom::addItem(const Ref<runtime::DisplayObject>& item, const Position& position, int layer) {
    // Null without a room, so callers have to test what they get before they use it.
    return room_ ? room_->addItem(item, position, 1, layer) : nullptr;
}
Ref<RoomObject> WorldRoom::addItemXY(const Ref<runtime::DisplayObject>& item, int x, int y, int depth, int layer) {
    return room_ ? room_->addItemXY(item, x, y, depth, layer) : nullptr;
}
RoomObject* WorldRoom::getItem(const std::string& name) const {
    return room_ ? room_->getItemByName(name) : nullptr;
}
void WorldRoom::removeItem(const std::string& name) {
    if (room_) room_->removeItemByName(name);
}
std::vector<RoomObject*> WorldRoom::getAllItems() const {
    return room_ ? room_->getItems() : std::vector<RoomObject*>();
}

// --- view ---

void WorldRoom::scroll(const Position& position, int threshold, int speed) {
    if (room_) room_->scroll(position, threshold, speed);
}
void WorldRoom::scrollTo(int x, int y) {
    // One test covers both steps, so x and y are set together or not at all.
    if (!room_) return;
    room_->setScrollX(x);
    room_->setScrollY(y);
}
double WorldRoom::getScrollX() const {
    return room_ ? room_->getScrollX() : 0;
}
void WorldRoom::enableScroll(bool fEnable) {
    if (room_) room_->enableScrolling(fEnable);
}
double WorldRoom::getScale() const {
    // The horizontal scale stands for both directions. It is 1 without a room, so that multiplying
    // or dividing by it changes nothing.
    return room_ ? room_->scaleX() : 1;
}
void WorldRoom::setScale(double scale) {
    if (room_) room_->setScale(scale);
}
int WorldRoom::getWidth() const {
    // The fraction is cut off, not rounded: 760.9 gives 760.
    return room_ ? int(room_->width()) : 0;
}
void WorldRoom::setWidth(int width) {
    if (room_) room_->setWidth(width);
}
int WorldRoom::getHeight() const {
    return room_ ? int(room_->height()) : 0;
}
void WorldRoom::setHeight(int height) {
    if (room_) room_->setHeight(height);
}
std::vector<Position> WorldRoom::getPerimiter() const {
    return room_ ? room_->getPerimeter() : std::vector<Position>();
}
void WorldRoom::setPerimeter(std::vector<Position> vertices) {
    if (room_) room_->setPerimeter(std::move(vertices));
}
runtime::Point WorldRoom::globalToLocal(runtime::Point stage) const {
    // Without a room the point comes back unchanged, as if the room lay at the stage's origin with
    // scale 1.
    return room_ ? SpriteStage2d::mapCoordToLocal(room_.get(), stage) : stage;
}
runtime::Point WorldRoom::localToGlobal(runtime::Point point) const {
    return SpriteStage2d::mapCoordToGlobal(room_.get(), point);
}

// --- sound ---

bool WorldRoom::isSoundEnabled() const {
    return room_ && room_->isSoundEnabled();
}
void WorldRoom::addJukeboxMusic(const std::string& name, const std::string& url, unsigned duration) {
    if (room_) room_->addJukeboxMusic(name, url, duration);
}
Ref<RoomSound> WorldRoom::playJukeboxMusic(const std::string& name, double volume) {
    return room_ ? room_->playJukeboxMusic(name, volume) : nullptr;
}

}  // namespace zantalia
