#pragma once
#include <string>

namespace localworld {

class World;
struct Account;

// Devices that can keep no password are known themselves, until the player has another one.
Account* knownFrom(World& world, const std::string& device, const std::string& email);
void know(World& world, Account& account, const std::string& device, bool fKnown);
// The letter with a new password goes once that has been used.
void forgetPasswordLetter(World& world, Account& account);
// No e-mail leaves this world: a file beside its memory is all that comes of one, for the eyes only of who runs it.
void sendOutside(const World& world, const std::string& name, const std::string& text);

}  // namespace localworld
