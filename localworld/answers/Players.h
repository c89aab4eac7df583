#pragma once

namespace localworld {

struct Account;

// Guests who have not saved their character are no adults, and don't play for coins.
bool mayGamble(const Account& account);

}  // namespace localworld
