#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/mail/Letter.h"
#include "localworld/messages.h"

namespace localworld {

class World;
struct Account;

// Where letters from outside reach him. It has his name, so the postman writes when that is a new one.
std::string mailAddress(const Account& account);
void tellAddress(World& world, const Account& player);

}  // namespace localworld
