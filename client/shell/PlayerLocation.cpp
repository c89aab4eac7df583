#include "client/shell/PlayerLocation.h"

#include "client/model/Game.h"
#include "client/model/Pcache.h"
#include "client/protocol/MessageBody.h"
#include "client/shell/Places.h"

namespace zantalia {

PlayerLocation::PlayerLocation(int useridGoTo, std::string place, std::string placeName, int placeOwner, int serverID,
                               RoomDetails details, std::optional<Long> partyID, int placeID)
    : place_(std::move(place)),
      placeName_(std::move(placeName)),
      placeOwner_(placeOwner),
      serverID_(serverID),
      gotoUserID_(useridGoTo),
      placeID_(placeID),
      details_(std::move(details)),
      partyID_(partyID) {}

PlayerLocation::PlayerLocation(const Whereabouts& where)
    : PlayerLocation(where.userid, where.room, where.name, where.owner, where.server, where.details) {
    setCanJoin(where.fJoin, where.why);
}

void PlayerLocation::setCanJoin(bool fCan, std::string reason) {
    fCanJoin_ = fCan;
    error_ = fCan ? std::string() : std::move(reason);
}

Place* PlayerLocation::getPlaceObject() const {
    Place* place = details_.empty() ? nullptr : Places::getPlaceWithDetails(place_, details_);
    if (!place) place = Places::getPlace(place_);
    return place ? place : Places::getShop(place_);
}

std::string PlayerLocation::getPlaceName() const {
    if (placeOwner_ > 0) {
        const Player* owner = Pcache::getPlayer(placeOwner_);
        return owner ? owner->getHomeName().toString() : placeName_;
    }
    Place* place = getPlaceObject();
    std::string name = place ? place->getDisplayName().toString() : std::string();
    return name.empty() ? placeName_ : name;
}

const Game* PlayerLocation::getGame() const {
    const Game* found = nullptr;
    Game::forEachGame([&](const Game& game) {
        if (!game.isPlace() && game.getDisplayName() == placeName_) found = &game;
    });
    return found;
}

bool PlayerLocation::isGame() const {
    Place* place = getPlaceObject();
    return place && place->isGameWrapper();
}

std::string PlayerLocation::toString() const {
    return place_ + " (" + placeName_ + ") of " + std::to_string(placeOwner_) + ", player " +
           std::to_string(gotoUserID_);
}

}  // namespace zantalia
