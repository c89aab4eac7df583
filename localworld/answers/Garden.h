#pragma once
#include <cstdint>
#include <vector>

namespace zantalia {
class Message;
struct FurniturePlace;
}  // namespace zantalia

namespace localworld {

class Connection;
class Person;
class World;
struct Item;
struct Piece;

// In the garden the owner's program only reports what he does: what grows has its state from here. Gives what a critter
// was sold for.
int tendCritter(World& world, Person& person, Piece critter, const zantalia::FurniturePlace& change);
void tendPlace(World& world, int owner, const std::vector<Piece>& garden, const Piece& known, Piece& changed);
// Somebody comes: no egg has left unseen, those that are ripe begin to wait now.
void keepEggs(World& world, int owner);
// Whoever is there may hatch this owner's eggs.
bool mayHatch(World& world, const Person& person, int owner);
int gardenLevel(const World& world, std::int64_t experience);
// What becomes of a critter that is kept: only its owner gets it.
void buyPet(World& world, Connection& by, const zantalia::Message& asked, const Item* pet);

}  // namespace localworld
