#pragma once
#include <cstddef>

namespace zantalia {
class Message;
}

namespace localworld {

class Connection;
class Person;
class World;

// What a program tells all in the room.
void relayEcho(World& world, Connection& by, const zantalia::Message& asked);
// How he looks while he tries things on, or wears what a room lends: so many things.
void relayLooks(Person& person, const zantalia::Message& looks, std::size_t things);

}  // namespace localworld
