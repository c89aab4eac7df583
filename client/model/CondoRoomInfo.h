#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/localization/LString.h"

namespace zantalia {

// The rooms that a home can have. Two rows are the living room, in two sizes: both have the same number and address.
struct CondoRoomInfo {
    enum Type { kRoom = 1, kMondo = 2, kGardenRoom = 3 };

    std::int32_t itemid;  // by which it is bought; 0 when it isn't sold
    std::int32_t index;
    std::int32_t bit;  // in the owner's condoType
    std::string_view url;
    std::int32_t type;
    std::int32_t placeid;
    std::int32_t priceInGems = 0;  // 0 until the server offers it, and again once it is bought
    std::int32_t numPlayers = 0;

    FString getName() const { return LS("condo.room." + std::to_string(index)); }

    static CondoRoomInfo kStandardLivingRoom, kMondoLivingRoom, kGarden, kRoom1, kRoom2, kRoom3, kRoom4, kRoom5, kRoom6,
        kRoom7;  // the last one is the catacomb

    // The first row that fits, or none.
    static CondoRoomInfo* getRoomByID(std::int32_t itemid);
    static CondoRoomInfo* getRoomByIndex(std::int32_t index);
    static CondoRoomInfo* getRoomByBit(std::int32_t bit);
    static CondoRoomInfo* getRoomByPlaceID(std::int32_t placeid);
    static CondoRoomInfo* getRoomByURL(std::string_view url);
};

}  // namespace zantalia
