#pragma once
#include <vector>

#include "localworld/messages.h"

namespace localworld {

class World;
struct Account;

// How two people stand to each other, whatever has made it so: all features ask here.
bool areFriends(World& world, int a, int b);
std::vector<int> friendsOf(World& world, int user);
bool isBlocked(World& world, int user, int by);
bool isHelping(World& world, int a, int b);  // one of them helps the other one
// He is here, and his friends may know it.
bool isSeenOnline(World& world, const Account& account);
bool isSeenOnline(World& world, const Account& account, int viewer);  // who may be blocked, or stand before him

// How somebody would reach somebody else. Where both take part, either of them can have blocked the other.
enum class Way {
    Meet,      // in whatever they do together, or one does for the other
    Befriend,  // face to face
    Talk,      // whispers and letters; a helper and whom he helps may always
    Visit,     // at home: only the host's word counts
};
// Blocked, or InsufficientPrivilege for what one of them has chosen in his account.
Kserror mayReach(World& world, int from, int to, Way way);
// What stands on his profile is for those whom he lets in.
bool maySeeProfile(World& world, int viewer, int user);

}  // namespace localworld
