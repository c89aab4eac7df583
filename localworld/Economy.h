#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace localworld {

class Person;
class World;
struct Account;

// In the sister world people play for thousands: all that isn't a stake costs and pays as many times more there. What
// the program itself names the price of is the same in both: a party, a picture for the album, a letter to the crew.
std::int64_t coinsHere(const World& world, std::int64_t coins);
std::int64_t coinsForSaving(const World& world);

// What brings money, tokens and levels. Each tells the player at once.

// Experience counts within a level; enough of it is the next one, which pays coins and gems.
void gainExperience(World& world, Account& account, int points);
// The prize centre shows what a level has brought. Who opens it later gets the last one told again.
void tellMissedLevel(World& world, Account& account);
void forgetMissedLevel(World& world, Account& account);
std::int64_t coinsOfLevel(const World& world, int level);
// Fills the meter of prize tokens by so many percent, within the limits of a minute and a day. What a residence,
// company or a jackpot token adds comes on top of the first.
void earnToken(World& world, Person& person, int percent, int times = 1);
// Each also brings experience. There must be enough.
void spendTokens(World& world, Account& account, int tokens);
void earnTokens(World& world, Account& account, int tokens);
void tellMeter(const World& world, const Person& person, bool fTokens);
// What somebody has had of it today, by a name; it begins anew each day.
std::int64_t today(const Account& account, const std::string& name);
void addToday(Account& account, const std::string& name, std::int64_t amount);
// Pays for work, at most what is left of the day's wages. Says how much it was.
int wages(World& world, Account& account, int coins);
// So many things done at work bring experience, up to as many as make a good day.
void learnAtWork(World& world, Account& account, int things);
// Coins and gems from somewhere, or for something: the books name it. False when there are not enough.
bool changePurse(World& world, Account& account, std::int64_t coins, std::int64_t gems, std::string_view why);

}  // namespace localworld
