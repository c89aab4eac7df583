#pragma once

namespace localworld {

class World;

// How many duels he still has to win today.
int winsToLeaderboard(World& world, int player);

}  // namespace localworld
