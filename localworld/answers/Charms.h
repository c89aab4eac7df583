#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace localworld {

class World;
struct Account;
struct Owned;

// The house gives everybody his first charm party: who has had it is not welcome at another one's.
bool hasHadParty(const Account& account, const std::string& place);
// Charms that somebody wears, and one of them that brings him luck.
bool wearsCharm(const Account& account, int rank);
// What they make of a win: a third of a hundredth more for each of their stars. With more than that, whoever wears the
// best ones would win more at the machines than he puts in.
int luckOf(World& world, const Account& account);
constexpr std::int64_t withLuck(std::int64_t won, int luck) { return won + won * luck / 300; }
const Owned* luckyCharmOf(const Account& account, const std::vector<Owned>& things);
// After a jackpot the next charm that he buys brings a second one.
void promiseSecondCharm(World& world, Account& account);
void giveSecondCharm(World& world, Account& account, std::vector<Owned>& bought);

}  // namespace localworld
