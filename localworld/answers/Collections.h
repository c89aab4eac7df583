#pragma once

namespace localworld {

class World;

// Whether a thing is part of one of the outfits that people collect.
bool isCollected(const World& world, int item);

}  // namespace localworld
