#pragma once

namespace localworld {

class World;

// Things of his that can take their next form, as far as he hasn't seen that.
int countReadyToChange(World& world, int player);

}  // namespace localworld
