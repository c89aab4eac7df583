#pragma once

namespace localworld {

class World;

// One of them helps the other one.
bool isHelping(World& world, int a, int b);

}  // namespace localworld
