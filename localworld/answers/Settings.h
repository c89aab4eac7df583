#pragma once
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace zantalia {
struct PlayerDetails;
}

namespace localworld {

class World;

// What he allows (Account::right) lets that one do it.
bool mayReach(World& world, int from, const Account& to, int permission);
// Each of them lets the other talk with him.
bool mayTalk(World& world, const Account& a, const Account& b);
// What stands on his profile is for those whom he lets in.
bool maySeeProfile(World& world, int viewer, int user);
void addRights(zantalia::PlayerDetails& details, const Account& account);

// Letters, digits and blanks, as many as fit, and nothing that nobody wants to read.
bool isPlayerName(const World& world, const std::string& name);
// Nobody else is called that, inhabitants neither.
bool isNameFree(World& world, const std::string& name, const Account& asking);

// What he wants to be written to about: the bits of "kDBNotify", all set at first.
std::uint32_t wishesForLetters(const Account& account);

}  // namespace localworld
