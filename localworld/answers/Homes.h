#pragma once
#include <string>
#include <vector>

namespace zantalia {
class Message;
struct OutfitEntry;
struct PlayerDetails;
}  // namespace zantalia

namespace localworld {

class Person;
class World;
struct Account;

// Which rooms a player's home has.
void addHomeTo(zantalia::PlayerDetails& details, const Account& account);
// What stands in a home, and where: to be kept, and put back.
std::string arrangementOf(World& world, int owner);
std::vector<zantalia::OutfitEntry> arrangementFrom(const World& world, const std::string& kept);
// Furniture that somebody moves, to all who are there.
void relayFurniture(World& world, const Person& by, const zantalia::Message& echo);
void tellHomeChanged(World& world, const Person& by, int home = 0);  // none: his own

}  // namespace localworld
