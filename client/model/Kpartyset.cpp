#include "client/model/Kpartyset.h"

#include "client/boot/Interface.h"

namespace zantalia {

constinit const Kpartyset Kpartyset::None{0, 0, "", ""};
constinit const Kpartyset Kpartyset::Holiday{5, 0, "holiday", "Holiday Party"};
constinit const Kpartyset Kpartyset::Toga{6, 40, "toga", "Toga Party"};
constinit const Kpartyset Kpartyset::Girls_Night{2, 10, "girls_night", "Girls Night Out"};
constinit const Kpartyset Kpartyset::Stag_Party{3, 15, "stag_party", "Stag Party"};
constinit const Kpartyset Kpartyset::Red_Carpet{1, 30, "red_carpet", "Red Carpet"};
constinit const Kpartyset Kpartyset::Rock_Star{4, 20, "rock_star", "Rock Star"};
constinit const Kpartyset Kpartyset::Sock_Hop{7, 50, "sock_hop", "Sock Hop"};

const Kpartyset& Kpartyset::fromValue(int dbvalue) {
    return lookup<Kpartyset>(dbvalue,
                             {&None, &Holiday, &Toga, &Girls_Night, &Stag_Party, &Red_Carpet, &Rock_Star, &Sock_Hop});
}

std::string Kpartyset::path(std::string_view kind) const {
    return Interface::imagePathOffset() + "i/qv/party_sets/" + std::string(file_) + std::string(kind) + ".svg";
}
std::string Kpartyset::getFilepathMovie(bool fMiniatureIcon) const {
    return path(fMiniatureIcon ? "_mini" : "");
}
std::string Kpartyset::getFilepathGarland() const {
    return path("_garland");
}

}  // namespace zantalia
