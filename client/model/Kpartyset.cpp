/*
 * Defines the party themes and works out which charms and pictures belong to each. A theme is
 * found by its number through fromValue; rgitemidCharm then starts from the theme's own twelve
 * items and exchanges some of them in one environment. The picture paths are all built from the
 * theme's file name by path().
 */
#include "client/model/Kpartyset.h"

#include <algorithm>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/model/GiftConstantsQV.h"

namespace zantalia {

// Its charms are twelve zeros by default, which rgitemidCharm never reads because it returns the
// usual food first.
constinit const Kpartyset Kpartyset::None{0, 0, "", ""};
// The values are number, unlocking level, file name, shown name and charms. Fewer than twelve
// charms would still compile and leave zeros at the end of the array.
constinit const Kpartyset Kpartyset::Holiday{
    5,
    0,
    "holiday",
    "Holiday Party",
    {12000509, 12000358, 12000516, 12001502, 12001505, 12000364, 12000360, 12000972, 12001508, 12000760, 12001511,
     12000756}};
constinit const Kpartyset Kpartyset::Toga{
    6,
    40,
    "toga",
    "Toga Party",
    {12000509, 12000358, 12001464, 12000362, 12000671, 12000360, 12000510, 12000508, 12001470, 12001473, 12000756,
     12001467}};
constinit const Kpartyset Kpartyset::Girls_Night{
    2,
    10,
    "girls_night",
    "Girls Night Out",
    {12000361, 12001186, 12000516, 12001189, 12000671, 12000360, 12001195, 12001432, 12000508, 12001192, 12001435,
     12000756}};
constinit const Kpartyset Kpartyset::Stag_Party{
    3,
    15,
    "stag_party",
    "Stag Party",
    {12000358, 12001222, 12000670, 12000362, 12001228, 12001447, 12000972, 12001225, 12000508, 12001231, 12001444,
     12000756}};
constinit const Kpartyset Kpartyset::Red_Carpet{
    1,
    30,
    "red_carpet",
    "Red Carpet",
    {12000516, 12000359, 12001198, 12000364, 12001201, 12000360, 12000972, 12000508, 12000760, 12001204, 12000756,
     12001207}};
constinit const Kpartyset Kpartyset::Rock_Star{
    4,
    20,
    "rock_star",
    "Rock Star",
    {12000509, 12000358, 12000517, 12000511, 12001210, 12001213, 12001441, 12000510, 12001216, 12000760, 12001219,
     12000756}};
constinit const Kpartyset Kpartyset::Sock_Hop{
    7,
    50,
    "sock_hop",
    "Sock Hop",
    {12000359, 12001652, 12001655, 12000360, 12000972, 12000510, 12000508, 12000760, 12000758, 12000756, 12001658,
     12001661}};

const Kpartyset& Kpartyset::fromValue(int dbvalue) {
    return lookup<Kpartyset>(
        dbvalue, {&None, &Holiday, &Toga, &Girls_Night, &Stag_Party, &Red_Carpet, &Rock_Star, &Sock_Hop});
}

// Returns a fresh vector, so a caller may change it without touching the theme.
std::vector<int> Kpartyset::rgitemidCharm() const {
    if (*this == None) return GiftConstantsQV::rgitemidFood();
    // Within one set no replacement is itself replaced by another row, so the order of the rows
    // doesn't matter. A new row should keep to that.
    static const struct {
        const Kpartyset& set;
        int adult, plain;
    } swaps[] = {
        {Girls_Night, 12001195, 12000359}, {Girls_Night, 12001192, 12000363}, {Girls_Night, 12000756, 12000760},
        {Stag_Party, 12001225, 12000509},  {Stag_Party, 12001231, 12000360},  {Stag_Party, 12000756, 12000758},
        {Rock_Star, 12001213, 12000360},   {Rock_Star, 12000510, 12000972},   {Rock_Star, 12001216, 12001438},
        {Rock_Star, 12000756, 12000508},   {Red_Carpet, 12000756, 12000361},  {Holiday, 12000510, 12001426},
        {Holiday, 12000756, 12001429},     {Toga, 12000510, 12001426},        {Toga, 12000756, 12001429},
        {Sock_Hop, 12000510, 12001426},    {Sock_Hop, 12000756, 12001429}};
    std::vector<int> charms(charms_.begin(), charms_.end());
    if (Kenv::current() != Kenv::QuessexCasino) return charms;
    // Exchanges in place, so count and order stay: for Girls_Night the seventh charm, 12001195,
    // becomes 12000359, and the last, 12000756, becomes 12000760.
    for (const auto& swap : swaps) {
        if (swap.set == *this) std::ranges::replace(charms, swap.adult, swap.plain);
    }
    return charms;
}

// For Toga and "_garland" this gives the image path offset followed by
// "i/qv/party_sets/toga_garland.svg". An empty kind gives the plain picture.
std::string Kpartyset::path(std::string_view kind) const {
    return Interface::imagePathOffset() + "i/qv/party_sets/" + std::string(file_) + std::string(kind) + ".svg";
}
std::string Kpartyset::getFilepathMovie(bool fMiniatureIcon) const { return path(fMiniatureIcon ? "_mini" : ""); }
std::string Kpartyset::getFilepathGarland() const { return path("_garland"); }

}  // namespace zantalia
