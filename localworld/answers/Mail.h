#pragma once

namespace localworld {

class World;
struct Account;

// Where letters from outside reach him. It has his name, so the postman writes when that is a new one.
void tellAddress(World& world, const Account& player);

}  // namespace localworld
