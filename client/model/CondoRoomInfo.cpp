#include "client/model/CondoRoomInfo.h"

namespace zantalia {

using Info = CondoRoomInfo;

Info Info::kStandardLivingRoom{0, 0, 1, "condos/condo1", kRoom, 1001};
Info Info::kMondoLivingRoom{0, 0, 2, "condos/condo1", kMondo, 1003};
Info Info::kGarden{3001445, 1, 4, "condos/garden1", kGardenRoom, 1004};
Info Info::kRoom1{3001446, 2, 8, "condos/room1", kRoom, 1005};
Info Info::kRoom2{3001447, 3, 16, "condos/room2", kRoom, 1006};
Info Info::kRoom3{3001448, 4, 32, "condos/room3", kRoom, 1007};
Info Info::kRoom4{3001449, 5, 64, "condos/room4", kRoom, 1008};
Info Info::kRoom5{3001450, 6, 128, "condos/room5", kRoom, 1009};
Info Info::kRoom6{3001451, 7, 256, "condos/room6", kRoom, 1010};
// It has the garden's bit, which comes first: nobody owns it.
Info Info::kRoom7{0, 8, 4, "condos/catacomb", kRoom, 1011};

static Info* const kRooms[] = {
    &Info::kStandardLivingRoom,
    &Info::kMondoLivingRoom,
    &Info::kGarden,
    &Info::kRoom1,
    &Info::kRoom2,
    &Info::kRoom3,
    &Info::kRoom4,
    &Info::kRoom5,
    &Info::kRoom6,
    &Info::kRoom7};

static Info* first(auto&& fits) {
    const auto room = std::ranges::find_if(kRooms, [&](const Info* info) { return fits(*info); });
    return room == std::end(kRooms) ? nullptr : *room;
}

Info* Info::getRoomByID(int itemid) {
    return first([&](const Info& room) { return room.itemid == itemid; });
}
Info* Info::getRoomByIndex(int index) {
    return first([&](const Info& room) { return room.index == index; });
}
Info* Info::getRoomByBit(int bit) {
    return first([&](const Info& room) { return room.bit == bit; });
}
Info* Info::getRoomByPlaceID(int placeid) {
    return first([&](const Info& room) { return room.placeid == placeid; });
}
Info* Info::getRoomByURL(std::string_view url) {
    return first([&](const Info& room) { return url.find(room.url) != url.npos; });
}

}  // namespace zantalia
