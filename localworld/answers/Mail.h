#pragma once

namespace localworld {

class World;
struct Account;

// The postman writes where letters from outside reach him now: that address has his name, which is a new one.
void tellAddress(World& world, const Account& player);

}  // namespace localworld
