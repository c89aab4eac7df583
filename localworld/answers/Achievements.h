#pragma once

namespace zantalia {
class Message;
}

namespace localworld {

class Connection;
class World;

// How far he is with his achievements.
void tellAchievements(World& world, Connection& by, const zantalia::Message& asked);

}  // namespace localworld
