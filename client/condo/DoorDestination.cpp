#include "client/condo/DoorDestination.h"

#include "client/condo/CondoInfo.h"
#include "client/model/CondoRoomInfo.h"
#include "client/model/Pcache.h"
#include "client/shell/Places.h"

namespace zantalia {

int DoorDestination::toState() const { return ownerid && ownerid != CondoInfo::ownerID() ? ownerid : -placeid; }

DoorDestination DoorDestination::fromState(int state) {
    if (state > 0) return DoorDestination(kCondo, state);
    const int place = -state;
    if (std::ranges::find(kDoorIslands, place) != kDoorIslands.end()) return DoorDestination(place);
    for (int room : CondoInfo::getRooms()) {
        const int id = CondoInfo::getRoomPlaceID(room);
        if (place > 0 && (room == place || id == place)) return DoorDestination(id, CondoInfo::ownerID());
    }
    return DoorDestination();
}

static int roomOf(int placeid) {
    const CondoRoomInfo* room = CondoRoomInfo::getRoomByPlaceID(placeid);
    return room ? room->index : 0;
}

bool DoorDestination::isRoomInCurrentCondo() const { return ownerid == CondoInfo::ownerID() && roomOf(placeid) > 0; }

std::optional<FString> DoorDestination::getDisplayName() const {
    if (placeid == 0) return {};
    if (placeid < kCondo || !ownerid) return LS("condo.door.other", LS("shell.place.name" + std::to_string(placeid)));
    if (isRoomInCurrentCondo()) return LS("condo.door.other", CondoInfo::getRoomName(roomOf(placeid)));
    const Player* owner = Pcache::getPlayer(ownerid);
    if (!owner) return {};
    return owner->isCrew() ? owner->getHomeName() : LS("condo.door.userscondo", owner->getName());
}

std::string DoorDestination::getLink() const {
    if (placeid == 0) return "";
    if (placeid >= kCondo && ownerid) {
        if (!isRoomInCurrentCondo()) return "condo?userid=" + std::to_string(ownerid);
        const auto room = CondoInfo::getRoomURL(roomOf(placeid));
        return room ? "place/" + *room + "?owner=" + std::to_string(ownerid) : "";
    }
    const Place* place = Places::getPlaceByID(placeid);
    return place ? "place/" + place->getName() : "";
}

}  // namespace zantalia
