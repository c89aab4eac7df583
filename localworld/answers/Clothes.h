#pragma once
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace localworld {

class World;

// What somebody has on. Inhabitants own nothing.
std::vector<Owned> wornBy(World& world, const Account& account);
// A thing as lists of clothes have it.
void addWorn(MessageBody& body, const Owned& thing);

}  // namespace localworld
