#pragma once
#include <string>

namespace zantalia {

class Player;

// Who sees an ad, as partners are told. It travels with every ad and request; a refill without a player keeps what it
// knew of him.
struct AdDemographics {
    int userid = 0;
    std::string country = {}, ipaddr = {}, env = {}, world = {};
    int age = 0;                 // whole years; 0: not known
    std::string birthdate = {};  // "Fri Jan 5 1990"
    std::string gender = {};     // "male", "female"
    std::string extid = {};
    bool guest = false, member = false;
    std::string locale = {};

    void refill(const Player* player);
};

}  // namespace zantalia
