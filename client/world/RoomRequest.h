#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "client/shell/PlaceRequest.h"

namespace zantalia {

// The address of a room that the player is in or is to enter.
class RoomRequest {
public:
    static constexpr std::string_view kGameRoom = "gamewrappers/generic";

    RoomRequest() = default;
    explicit RoomRequest(std::string room, std::string game = {}, int useridOwner = 0, int useridGroup = 0,
                         bool changeServer = false, RoomDetails details = {}, int useridGoTo = 0,
                         std::optional<Long> partyid = std::nullopt);
    explicit RoomRequest(const PlaceRequest& place);

    // "game:NAME,ROOM" or "ROOM,OWNER,CATEGORY"; what comes after the name or room may be left out. Throws for an
    // empty text.
    void fromString(std::string_view text);
    // What the shell is asked for.
    PlaceRequest toPlaceRequest() const;

    const std::string& room() const { return room_; }
    const std::string& game() const { return game_; }  // empty: an ordinary room
    int useridOwner() const { return owner_; }
    int useridGroup() const { return group_; }
    int useridGoTo() const { return goTo_; }
    bool changeServer() const { return fChangeServer_; }
    const std::optional<Long>& partyid() const { return party_; }
    const RoomDetails& details() const { return details_; }
    void setDetails(RoomDetails details) { details_ = std::move(details); }

    // Whether the other is this very room: every detail it asks for is one of this request's. Details that only this
    // one has don't count.
    bool isSameRoom(const RoomRequest& other) const;
    // None when there is no such detail.
    FieldValue getDetailValueByTag(Tag tag) const;

private:
    std::string room_, game_;
    int owner_ = 0, group_ = 0, goTo_ = 0;
    bool fChangeServer_ = false;
    RoomDetails details_;
    std::optional<Long> party_;
};

}  // namespace zantalia
