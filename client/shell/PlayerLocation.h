#pragma once
#include <optional>
#include <string>

#include "client/protocol/PlaceMessages.h"

namespace zantalia {

class Game;
class Place;

// Where a player is, or is about to go, and whether one may join him there.
class PlayerLocation {
public:
    static constexpr const char* kOffline = "offline";

    PlayerLocation() = default;
    explicit PlayerLocation(int useridGoTo, std::string place = {}, std::string placeName = {}, int placeOwner = 0,
                            int serverID = 0, RoomDetails details = {}, std::optional<Long> partyID = std::nullopt,
                            int placeID = 0);
    // A server's answer.
    explicit PlayerLocation(const Whereabouts& where);

    int getUserID() const { return gotoUserID_; }
    const std::string& getPlace() const { return place_; }  // a room's address, or kOffline
    int getPlaceOwner() const { return placeOwner_; }
    int getServerID() const { return serverID_; }  // 0: this server
    bool changeServer() const { return serverID_ != 0; }
    void resetServerID() { serverID_ = 0; }
    void setServerID(int id) { serverID_ = id; }
    const RoomDetails& getDetails() const { return details_; }
    const std::optional<Long>& getPartyID() const { return partyID_; }
    int getPlaceID() const { return placeID_; }

    bool canJoin() const { return fCanJoin_; }
    void setCanJoin(bool fCan, std::string reason = {});
    const std::string& getError() const { return error_; }  // why one may not join

    Place* getPlaceObject() const;
    std::string getPlaceName() const;
    void setPlaceName(std::string name) { placeName_ = std::move(name); }
    // The game that is played there, told by the place's name; none for ordinary rooms.
    const Game* getGame() const;
    bool isGame() const;
    bool isSlotMachine() const { return place_ == "slotmachine"; }
    static std::string getSlotMachineDisplayName() { return "Slots"; }
    std::string toString() const;

private:
    bool fCanJoin_ = true;
    std::string error_, place_, placeName_;
    int placeOwner_ = 0, serverID_ = 0, gotoUserID_ = 0, placeID_ = 0;
    RoomDetails details_;
    std::optional<Long> partyID_;
};

}  // namespace zantalia
