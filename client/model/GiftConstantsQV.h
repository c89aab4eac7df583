#pragma once
#include <array>
#include <string_view>
#include <vector>

namespace zantalia {

// Items of the casino world that are given and eaten.
struct GiftConstantsQV {
    using Items = std::vector<int>;
    static constexpr std::array<int, 3> rgitemidEliteFood = {12001357, 12001360, 12001363};

    static Items rgitemidFood();             // as the edition serves it
    static Items rgitemidTotemPartyGifts();  // the same for everybody in a room, as far as there is that
    static Items rgitemidTotemGifts();       // for luck, as far as the edition has them
    static const Items rgitemidVeroZiduda;   // for love
    static inline bool fPlain = false;       // a partner's edition has offered food: two presents go with that
    // A partner serves two of them in a plain version.
    static void replaceAdultFood(Items& items);
};

// The football club's own.
struct GiftConstantsHF {
    using Items = GiftConstantsQV::Items;
    static const Items rgitemidFood, rgitemidPoolside, rgitemidDanceClub, rgitemidShipwreck, rgitemidRozuzir;
    static const Items* getFoodOfRoom(std::string_view name);  // none: the room has no list
};

}  // namespace zantalia
