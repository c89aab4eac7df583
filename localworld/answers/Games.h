#pragma once

namespace zantalia {
struct PlayerDetails;
}

namespace localworld {

class World;
struct Account;

// The floor of the hotel in Dazmora where somebody lives.
void addFloor(zantalia::PlayerDetails& details, const Account& account, const World& world);

}  // namespace localworld
