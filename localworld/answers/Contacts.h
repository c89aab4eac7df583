#pragma once
#include <string>

namespace localworld {

class World;

// Somebody who is still on his way comes to town within a few minutes, as a friend of whoever has invited him. Others
// don't care. With a pass he joins the crew, too.
void inviteTraveller(World& world, int player, int traveller, const std::string& crewPass = {});

}  // namespace localworld
