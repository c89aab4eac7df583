#pragma once
#include "localworld/messages.h"

namespace localworld {

class Person;
class Room;
class World;

// Whether a party runs in somebody's home, and he may come. Whoever was long away comes back without its number.
bool isInvited(World& world, const Person& person, int owner);
// Who gives the talk in that room, if he isn't invited to it.
int hostOfClosedTalk(World& world, const Person& person, const Room& room);

}  // namespace localworld
