#pragma once
#include <vector>

namespace zantalia {
inline namespace messages {
struct FriendRecord;
}
}  // namespace zantalia

namespace localworld {

class Person;
class World;
struct Account;

// After a few talks he would like to be a friend; one such letter a day.
void talkedWith(World& world, int inhabitant, const Person& player);
void befriend(World& world, int a, int b);  // both are told
// On a new world's first day the townspeople have known each other for a while.
void makeOldFriends(World& world);
// As any list of people tells that reader of him.
zantalia::FriendRecord friendRecord(World& world, const Account& account, int reader);
// Whoever hides from his friends comes unnoticed.
void tellFriends(World& world, const Person& person, bool fHere);

}  // namespace localworld
