#pragma once
#include "localworld/messages.h"

namespace localworld {

class World;

// What somebody typed as others may read it, no longer than a line may be. Empty for one of blanks.
std::string lineOf(const World& world, std::string text);
// Whoever may not reach somebody, and has nothing but this to read it.
void tellRefused(World& world, int from, int to, Kserror why);
// Whoever says yes to a question that is over hears that, too.
void tellAsksNoMore(World& world, int user, int asker);

}  // namespace localworld
