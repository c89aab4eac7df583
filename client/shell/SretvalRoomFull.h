#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// Whether a room has space left, for those who come to a party.
struct PartyRoom {
    Long eventID;
    int placeID = 0, ownerID = 0;
    void fields(const auto& field) {
        field(Tag::kDBEventID, eventID, Tag::kDBPlaceID, placeID, Tag::kDBOwnerID, ownerID);
    }
    bool operator==(const PartyRoom&) const = default;
};
RECORD(RoomFullWish, (std::optional<PartyRoom>, room, kDBUserEvents))
RECORD(SretvalRoomFull, (Kserror, kserror, kTagStatus), (int, cplayerCurrent, kDBCount), (int, cplayerTotal, kDBTotal),
       (bool, fhostPresent, kDBHost), (std::optional<PartyRoom>, room, kDBUserEvents))

}  // namespace zantalia
