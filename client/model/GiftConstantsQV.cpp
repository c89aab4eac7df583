#include "client/model/GiftConstantsQV.h"

#include <algorithm>
#include <map>

#include "client/boot/Kenv.h"

namespace zantalia {

GiftConstantsQV::Items GiftConstantsQV::rgitemidFood() {
    if (Kenv::current() == Kenv::Harrowfield) return GiftConstantsHF::rgitemidFood;
    Items food = {12000358, 12000359, 12000363, 12000364, 12000360, 12000972,
                  12000510, 12000508, 12000760, 12001204, 12001219, 12000756};
    if (Kenv::current() == Kenv::QuessexCasino) replaceAdultFood(food);
    return food;
}

GiftConstantsQV::Items GiftConstantsQV::rgitemidTotemGifts() {
    constexpr int kJarOfStars = 12001117, kRingBox = 12000735, kBouquet = 12000736;
    Items gifts = {12000733, 12000734, 12000737, 12000732, kJarOfStars, 12001449, kRingBox, 12001450, kBouquet};
    const bool fClub = Kenv::current() == Kenv::Harrowfield;
    if (fClub) std::erase(gifts, kJarOfStars);
    if (fClub || fPlain) std::erase(gifts, kRingBox);
    if (fPlain) std::erase(gifts, kBouquet);
    return gifts;
}
const GiftConstantsQV::Items GiftConstantsQV::rgitemidVeroZiduda = {12001488, 12001487, 12000738};

GiftConstantsQV::Items GiftConstantsQV::rgitemidTotemPartyGifts() {
    static const std::map<int, int> gifts = {
        {12000357, 12001084}, {12000358, 12001085}, {12000359, 12001086}, {12000360, 12001087}, {12000361, 12001088},
        {12000362, 12001089}, {12000363, 12001090}, {12000364, 12001091}, {12000508, 12001092}, {12000509, 12001093},
        {12000510, 12001094}, {12000511, 12001095}, {12000515, 12001096}, {12000516, 12001097}, {12000517, 12001098},
        {12000670, 12001099}, {12000671, 12001100}, {12000756, 12001101}, {12000758, 12001102}, {12000760, 12001103},
        {12000972, 12001104}};
    Items found;
    for (int food : rgitemidFood()) {
        if (const auto gift = gifts.find(food); gift != gifts.end()) found.push_back(gift->second);
    }
    return found;
}

void GiftConstantsQV::replaceAdultFood(Items& items) {
    std::replace(items.begin(), items.end(), 12000510, 12001426);
    std::replace(items.begin(), items.end(), 12000756, 12001429);
}

using Items = GiftConstantsHF::Items;

const Items GiftConstantsHF::rgitemidFood = {
    12000361, 12000517, 12000670, 12000364, 12001527, 12001426,
    12000508, 12000760, 12000758, 12001219, 12001429, 12001467};
const Items GiftConstantsHF::rgitemidPoolside = {
    12000361, 12001554, 12000670, 12001524, 12000364, 12001527,
    12001426, 12001533, 12000508, 12000760, 12000758, 12001429};
const Items GiftConstantsHF::rgitemidDanceClub = {
    12000361, 12001554, 12001392, 12001524, 12001441, 12001432,
    12001438, 12000508, 12000760, 12001219, 12001429, 12001467};
const Items GiftConstantsHF::rgitemidShipwreck = {
    12000361, 12000517, 12000511, 12001189, 12000364, 12001602,
    12001426, 12001533, 12000508, 12000760, 12000758, 12001429};
const Items GiftConstantsHF::rgitemidRozuzir = {
    12000361, 12001554, 12000670, 12000364, 12001447, 12001438,
    12000508, 12000760, 12001470, 12001219, 12001429, 12001467};

const Items* GiftConstantsHF::getFoodOfRoom(std::string_view name) {
    static const std::pair<std::string_view, const Items*> rooms[] = {
        {"Beach", &rgitemidPoolside},
        {"Dance_Club", &rgitemidDanceClub},
        {"Vuzideriv Lounge", &rgitemidShipwreck},
        {"Sports Book", &rgitemidRozuzir}};
    for (const auto& [room, food] : rooms) {
        if (room == name) return food;
    }
    return nullptr;
}

}  // namespace zantalia
