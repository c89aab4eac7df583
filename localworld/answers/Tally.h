#pragma once
#include <string>

namespace localworld {

class World;

// Of what badges and achievements are given for, by its name there. Each new one is the deed "counted(NAME)".
int timesDone(World& world, int player, const std::string& what);
// What may come about while he is away: he has done it then (World::did) once he is back.
void didPerhapsAway(World& world, int player, const std::string& deed);

}  // namespace localworld
