#pragma once

namespace localworld {

struct Account;

// Above moderators, translators and volunteers, whom the town itself appoints.
bool isAdministrator(const Account& account);
// Guests who have not saved their character are no adults, and don't play for coins.
bool mayGamble(const Account& account);

}  // namespace localworld
