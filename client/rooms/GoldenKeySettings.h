#pragma once
#include <optional>

#include "client/rooms/Position.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

class Room;

// Where the golden key lies in a room, when there is one to find.
class GoldenKeySettings {
public:
    void readFromXML(const runtime::Xml& room);
    void addToRoom(Room& room, const std::string& imageURL);
    void remove();

private:
    std::optional<Position> position_;  // none: in the middle of the floor
    Ref<RoomObject3D> key_;
};

}  // namespace zantalia
