#pragma once
#include "client/avatar/OutfitMessages.h"
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace localworld {

class World;
class Person;

// What somebody has on. Inhabitants own nothing.
std::vector<Owned> wornBy(World& world, const Account& account);
// A thing as lists of clothes have it.
zantalia::OutfitEntry describeWorn(const Owned& thing);
// What somebody wears has changed: the room sees it, and his own screens do. What follows in that moment is told
// together, however often he changes.
void tellClothes(World& world, Person& person);
zantalia::OutfitLooks looksOf(const Account& account);

}  // namespace localworld
