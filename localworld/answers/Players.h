#pragma once

namespace localworld {

struct Account;

// Only adults play for coins. Guests are children until they have saved their character and said when they were born.
bool mayGamble(const Account& account);

}  // namespace localworld
