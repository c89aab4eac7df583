#pragma once
#include "localworld/Accounts.h"
#include "localworld/messages.h"

namespace localworld {

class World;

// Without what nobody sees: a second blank would make two of one name.
std::string legibleName(const std::string& typed);
// Letters, digits and blanks, as many as fit, and nothing that nobody wants to read.
bool isPlayerName(const World& world, const std::string& name);
// To which a letter can go.
bool isAddress(const std::string& email);
// Nobody else is called that, inhabitants and crews neither: people are found by their names.
bool isNameFree(World& world, const std::string& name, const Account* asking = nullptr);

}  // namespace localworld
