#pragma once
#include <string>

namespace localworld {
class World;
}

// What somebody sees of friends, group, place and clothes, in the same words: as his program shows it, and as it is.
// What people put on for a room, such as an apron, the world doesn't know: there it is what the first player's program
// shows.
std::string shownView();
std::string realView(localworld::World& world, int player, const std::string& shown);
