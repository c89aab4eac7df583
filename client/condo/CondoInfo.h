#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/core/localization/LString.h"

namespace zantalia {

class Player;
class Room;

// The home that the player is in: whose it is, which rooms it has, and whether he may move things.
class CondoInfo {
public:
    CondoInfo() = delete;
    static void init(const Room& room);
    static void init(std::uint32_t owner, const std::string& url);

    static std::int32_t ownerID();  // 0 in a room without owner
    static Player* getOwner();
    static bool isMyCondo();
    static bool isClubhouse();  // a crew's
    static bool isMyClubhouse();

    static std::int32_t getCurrentRoom();
    static std::int32_t getType();
    static bool isGarden();
    static bool isHome();  // the living room
    static void setCurrentRoom(const std::string& url);
    static bool canEdit();
    static void enableEdit(bool fEnable);

    static std::vector<std::int32_t> getRooms();
    static void updateRoomsOwned();  // once the owner's record is there
    static void addRoom(std::int32_t index);
    static const std::vector<std::int32_t>& getRoomsForSale();
    static void addRoomForSale(std::int32_t itemid, const std::string& name, std::int32_t price);
    static void addRoomByItemID(std::int32_t itemid);  // bought

    static std::optional<std::string> getRoomURL(std::int32_t index);
    static std::optional<FString> getRoomName(std::int32_t index = -1);
    // 0 for a number that no room has.
    static std::int32_t getRoomBuyPrice(std::int32_t index);
    static std::int32_t getRoomPlaceID(std::int32_t index);
    static std::int32_t getRoomItemID(std::int32_t index);

    static void setNumPlayers(std::int32_t placeid, std::int32_t count);
    static std::int32_t getNumPlayers(std::int32_t index);
    static void resetPlayerCounts();
};

}  // namespace zantalia
