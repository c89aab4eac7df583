#pragma once

namespace zantalia {
class Message;
}

namespace localworld {

class Connection;
class World;

// What a program tells all in the room.
void relayEcho(World& world, Connection& by, const zantalia::Message& asked);

}  // namespace localworld
