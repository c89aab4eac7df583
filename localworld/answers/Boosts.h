#pragma once

namespace localworld {

class Person;
class World;

// How many percent faster his meter of prize tokens fills.
int boostOf(const Person& person);
void tellBoost(const World& world, const Person& person);

}  // namespace localworld
