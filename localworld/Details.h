#pragma once
#include "client/model/PlayerDetails.h"

namespace localworld {

struct Account;
class Person;
class World;

// What is told of a player: each feature adds its part (World::onDetails). He himself is told more than others.
zantalia::PlayerDetails detailsOf(const World& world, const Account& account, bool fOwn);
zantalia::DetailsOf ownDetails(const World& world, const Person& person);
// Unasked: what he has or may has changed.
void tellOwnDetails(const World& world, const Person& person);
// The person has changed: all who are there hear it, and friends elsewhere.
void tellOthers(World& world, const Person& person, bool fNewLevel = false);

}  // namespace localworld
