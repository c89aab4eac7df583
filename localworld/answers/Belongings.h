#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "localworld/Accounts.h"

namespace zantalia {
class Kserror;
struct Invcap;
}  // namespace zantalia

namespace localworld {

class Person;
class World;
struct Item;

// How many clothes, how much furniture ("clothing", "furniture") or how many photos ("album") somebody may have.
int capacity(const Account& account, const std::string& kind);
// How much of his room for things is used.
zantalia::Invcap roomForThings(World& world, const Account& account);
// Whether he is old enough for these things, they fit, and he has room once others have left.
zantalia::Kserror mayHave(World& world, const Account& receiver, const std::vector<Wish>& things,
                          const std::vector<Wish>& leaving = {});
// By a trade, in a shop, as a present: nobody wears a jacket twice, nor means to pay for it twice.
bool hasGotSince(World& world, int player, const Item& item, std::int64_t when);
// The receiver has the thing already: he learns from whom.
void noteGift(World& world, const Person& giver, int receiver, const Owned& thing);
// What somebody bought goes to somebody else, with a letter.
void deliver(World& world, const Person& giver, int receiver, const std::vector<Owned>& things);

}  // namespace localworld
