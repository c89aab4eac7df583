#pragma once
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace localworld {

class World;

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

// Without what nobody sees: a second blank would make two of one name.
std::string legibleName(const std::string& typed);
// Letters, digits and blanks, as many as fit, and nothing that nobody wants to read.
bool isPlayerName(const World& world, const std::string& name);
// To which a letter can go.
bool isAddress(const std::string& email);
// Nobody else is called that, inhabitants and crews neither: people are found by their names.
bool isNameFree(World& world, const std::string& name, const Account* asking = nullptr);

// What he wants to be written to about: the bits of "kDBNotify", all set at first.
std::uint32_t wishesForLetters(const Account& account);

}  // namespace localworld
