#include "client/model/GiftConstantsQV.h"

#include <algorithm>

#include "client/boot/Kenv.h"

namespace zantalia {

GiftConstantsQV::Items GiftConstantsQV::rgitemidFood() {
    if (Kenv::current() == Kenv::Harrowfield) return GiftConstantsHF::rgitemidFood;
    Items food = {12000358, 12000359, 12000363, 12000364, 12000360, 12000972,
                  12000510, 12000508, 12000760, 12001204, 12001219, 12000756};
    if (Kenv::current() == Kenv::QuessexCasino) replaceAdultFood(food);
    return food;
}

void GiftConstantsQV::replaceAdultFood(Items& items) {
    std::replace(items.begin(), items.end(), 12000510, 12001426);
    std::replace(items.begin(), items.end(), 12000756, 12001429);
}

using Items = GiftConstantsHF::Items;

const Items GiftConstantsHF::rgitemidFood = {12000361, 12000517, 12000670, 12000364, 12001527, 12001426,
                                             12000508, 12000760, 12000758, 12001219, 12001429, 12001467};
const Items GiftConstantsHF::rgitemidPoolside = {12000361, 12001554, 12000670, 12001524, 12000364, 12001527,
                                                 12001426, 12001533, 12000508, 12000760, 12000758, 12001429};
const Items GiftConstantsHF::rgitemidDanceClub = {12000361, 12001554, 12001392, 12001524, 12001441, 12001432,
                                                  12001438, 12000508, 12000760, 12001219, 12001429, 12001467};
const Items GiftConstantsHF::rgitemidShipwreck = {12000361, 12000517, 12000511, 12001189, 12000364, 12001602,
                                                  12001426, 12001533, 12000508, 12000760, 12000758, 12001429};
const Items GiftConstantsHF::rgitemidRozuzir = {12000361, 12001554, 12000670, 12000364, 12001447, 12001438,
                                                12000508, 12000760, 12001470, 12001219, 12001429, 12001467};

const Items* GiftConstantsHF::getFoodOfRoom(std::string_view name) {
    static const std::pair<std::string_view, const Items*> rooms[] = {{"Beach", &rgitemidPoolside},
                                                                      {"Dance_Club", &rgitemidDanceClub},
                                                                      {"Vuzideriv Lounge", &rgitemidShipwreck},
                                                                      {"Sports Book", &rgitemidRozuzir}};
    for (const auto& [room, food] : rooms) {
        if (room == name) return food;
    }
    return nullptr;
}

}  // namespace zantalia
