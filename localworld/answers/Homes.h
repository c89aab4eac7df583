#pragma once
#include <string>
#include <vector>

namespace zantalia {
class Message;
struct OutfitEntry;
}  // namespace zantalia

namespace localworld {

class Person;
class World;

// What stands in a home, and where: to be kept, and put back.
std::string arrangementOf(World& world, int owner);
std::vector<zantalia::OutfitEntry> arrangementFrom(const World& world, const std::string& kept);
// Furniture that somebody moves, to all who are there.
void relayFurniture(World& world, const Person& by, const zantalia::Message& echo);
void tellHomeChanged(World& world, const Person& by, int home = 0);  // none: his own

}  // namespace localworld
