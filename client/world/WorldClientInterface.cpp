#include "client/world/WorldClientInterface.h"

#include <stdexcept>

#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldRoom.h"
#include "client/world/WorldSounds.h"

namespace zantalia {

WorldInterface& WorldClientInterface::world() const {
    if (!world_) throw std::logic_error("There is no world here");
    return *world_;
}

std::int32_t WorldClientInterface::valid(std::int32_t userid) {
    if (userid <= 0) throw std::invalid_argument("invalid userID");
    return userid;
}

const Ref<WorldRoom>& WorldClientInterface::getRoom() const {
    Room* room = world().getRoom();
    if (!room_ || room_->room() != room) room_ = runtime::make<WorldRoom>(room);
    return room_;
}

std::string WorldClientInterface::getRoomURL() const {
    return getRoom()->getURL();
}
std::int32_t WorldClientInterface::getRoomOwner() const {
    return getRoom()->getOwner();
}
runtime::Xml WorldClientInterface::getRoomXML() const {
    return getRoom()->getXML();
}

bool WorldClientInterface::sendMessage(Message& message) {
    if (world_) return world_->sendMessage(message);
    Output::error("WorldClientInterface::sendMessage unable to send msg: " + message.toString() +
                  " m_worldInterface is null.");
    return false;
}

Ref<RoomObject> WorldClientInterface::addItemToRoom(const Ref<DisplayObject>& item, const Position& location,
                                                    int layer) {
    return getRoom()->addItem(item, location, layer);
}
Ref<RoomObject> WorldClientInterface::addItemToRoomXY(const Ref<DisplayObject>& item, int x, int y, int depth,
                                                      int layer) {
    return getRoom()->addItemXY(item, x, y, depth, layer);
}
RoomObject* WorldClientInterface::getItemInRoom(const std::string& name) const {
    return getRoom()->getItem(name);
}

bool WorldClientInterface::isSoundEnabled() const {
    return WorldSounds::enabled();
}

}  // namespace zantalia
