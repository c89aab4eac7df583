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

    static int ownerID();  // 0 in a room without owner
    static Player* getOwner();
    static bool isMyCondo();
    static bool isClubhouse();  // a crew's
    static bool isMyClubhouse();

    static int getCurrentRoom();
    static int getType();
    static bool isGarden();
    static bool isHome();  // the living room
    static void setCurrentRoom(const std::string& url);
    static bool canEdit();
    static void enableEdit(bool fEnable);

    static std::vector<int> getRooms();
    static void updateRoomsOwned();  // once the owner's record is there
    static void addRoom(int index);
    static const std::vector<int>& getRoomsForSale();
    static void addRoomForSale(int itemid, const std::string& name, int price);
    static void addRoomByItemID(int itemid);  // bought

    static std::optional<std::string> getRoomURL(int index);
    static std::optional<FString> getRoomName(int index = -1);
    // 0 for a number that no room has.
    static int getRoomBuyPrice(int index);
    static int getRoomPlaceID(int index);
    static int getRoomItemID(int index);

    static void setNumPlayers(int placeid, int count);
    static int getNumPlayers(int index);
    static void resetPlayerCounts();
};

}  // namespace zantalia
