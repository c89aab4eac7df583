#include "client/world/RoomRequest.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/text/HelperNumber.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

RoomRequest::RoomRequest(std::string room, std::string game, int useridOwner, int useridGroup, bool changeServer,
                         RoomDetails details, int useridGoTo, std::optional<Long> partyid)
    : room_(std::move(room)),
      game_(std::move(game)),
      owner_(useridOwner),
      group_(useridGroup),
      goTo_(useridGoTo),
      fChangeServer_(changeServer),
      details_(std::move(details)),
      party_(partyid) {
    const MessageField* event = details_.find(Tag::kDBEventID);
    if (!party_ && event) party_ = details_.getLong(Tag::kDBEventID);
}

RoomRequest::RoomRequest(const PlaceRequest& place)
    : RoomRequest(place.room, place.game, place.owner, place.groupUser, place.fChangeServer, place.details,
                  place.gotoUser, place.party) {}

void RoomRequest::fromString(std::string_view text) {
    if (text.empty()) throw std::invalid_argument("A room request without a room");
    static constexpr std::string_view game = "game:";
    group_ = goTo_ = 0;
    fChangeServer_ = false;
    details_ = {};
    bool fGame = text.starts_with(game);
    std::vector<std::string> pieces = HelperString::split(fGame ? text.substr(game.size()) : text, ',');
    pieces.resize(std::max<std::size_t>(pieces.size(), 1));
    if (fGame) {
        game_ = pieces[0];
        room_ = pieces.size() > 1 ? pieces[1] : std::string(kGameRoom);
        owner_ = 0;
        return;
    }
    game_.clear();
    room_ = pieces[0];
    if (pieces.size() > 1) owner_ = HelperNumber::toInt32(HelperString::toNumber(pieces[1]).value_or(0));
    if (pieces.size() > 2) details_.add({Tag::kTagCategory, Types::STRING, pieces[2]});
}

PlaceRequest RoomRequest::toPlaceRequest() const {
    return {.room = room_,
            .game = game_,
            .owner = owner_,
            .groupUser = group_,
            .details = details_,
            .fChangeServer = fChangeServer_};
}

FieldValue RoomRequest::getDetailValueByTag(Tag tag) const {
    const MessageField* field = details_.find(tag);
    return field ? field->value : FieldValue();
}

static bool countsAsFalse(const std::string& value) {
    return value.empty() || value == "0" || value == "false" || value == "null";
}

bool RoomRequest::isSameRoom(const RoomRequest& other) const {
    if (room_ != other.room_ || owner_ != other.owner_) return false;
    return std::ranges::all_of(other.details_, [&](const MessageField& field) {
        std::string own = toText(getDetailValueByTag(field.tag));
        return !countsAsFalse(own) && own == toText(field.value);
    });
}

}  // namespace zantalia
