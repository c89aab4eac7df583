#pragma once

namespace localworld {

struct Account;
class World;

// Only adults play for coins, others for chips or for nothing. Guests are children until they have saved their
// character and said when they were born. In a world that is open to the network, or in a page, everybody waits for
// that: anybody comes there.
bool mayGamble(const World& world, const Account& account);

}  // namespace localworld
