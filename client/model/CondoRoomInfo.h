#pragma once
#include <string>
#include <string_view>

#include "client/core/localization/LString.h"

namespace zantalia {

// The rooms that a home can have. Two rows are the living room, in two sizes: both have the same number and address.
struct CondoRoomInfo {
    enum Type { kRoom = 1, kMondo = 2, kGardenRoom = 3 };

    int itemid;  // by which it is bought; 0 when it isn't sold
    int index;
    int bit;  // in the owner's condoType
    std::string_view url;
    int type;
    int placeid;
    int priceInGems = 0;  // 0 until the server offers it, and again once it is bought
    int numPlayers = 0;

    FString getName() const { return LS("condo.room." + std::to_string(index)); }

    static CondoRoomInfo kStandardLivingRoom, kMondoLivingRoom, kGarden, kRoom1, kRoom2, kRoom3, kRoom4, kRoom5, kRoom6,
        kRoom7;  // the last one is the catacomb

    // The first row that fits, or none.
    static CondoRoomInfo* getRoomByID(int itemid);
    static CondoRoomInfo* getRoomByIndex(int index);
    static CondoRoomInfo* getRoomByBit(int bit);
    static CondoRoomInfo* getRoomByPlaceID(int placeid);
    static CondoRoomInfo* getRoomByURL(std::string_view url);
};

}  // namespace zantalia
