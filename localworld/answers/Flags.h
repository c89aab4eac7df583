#pragma once
#include <string>

namespace localworld {

class Room;
class World;

// Where somebody goes who has been voted out of that room a short while ago. Empty: he may come in.
std::string insteadOf(World& world, int user, const Room& room);

}  // namespace localworld
