#pragma once
#include <cstdint>

namespace localworld {

class World;

// What makes people popular, and how much.
enum class Kindness { Comment = 2, Friendship = 3, Present = 5, Heart = 10 };
void noteKindness(World& world, int from, int to, Kindness kindness);
std::int64_t popularity(World& world, int player);

}  // namespace localworld
