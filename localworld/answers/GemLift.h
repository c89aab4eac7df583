#pragma once

namespace localworld {

class World;
struct Account;

// What somebody has got since the month began.
int gemsOfMonth(World& world, const Account& account);

}  // namespace localworld
