#pragma once
#include <string>

namespace localworld {
class World;
}

// What somebody sees of friends, group, place and clothes, in the same words: as his program shows it, and as it is.
std::string shownView();
std::string realView(localworld::World& world, int player);
