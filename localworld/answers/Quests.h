#pragma once

namespace localworld {

class Person;
class World;

// The newcomer has been received: now the town turns to him.
void endReception(World& world, Person& person);

}  // namespace localworld
