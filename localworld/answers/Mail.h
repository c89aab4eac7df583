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

using zantalia::Letter;

// Keeps a letter and tells the player's top bar. Whoever pays or gives something writes one:
//
//     sendLetter(world, {.to = player, .subject = "…", .text = "…", .system = 1, .kind = Letter::kNotice});
Long sendLetter(World& world, Letter letter);
// Something has come to him, ended or been lost by itself: a notice if he is here, else a letter. The text of that name
// is both; the letter's subject has ".subject" behind it.
void tellNews(World& world, int user, const std::string& what, const std::vector<std::string>& values = {});
// Today, to that player, letters and comments together: he looks through them all.
bool hasWrittenEnough(World& world, int from, int to);
void takeLetterBack(World& world, int receiver, std::int64_t letter);
// With what it asks: "<friend/>".
void takeRequestBack(World& world, int receiver, int sender, const std::string& mark);

// Where letters from outside reach him. It has his name, so the postman writes when that is a new one.
std::string mailAddress(const Account& account);
void tellAddress(World& world, const Account& player);

}  // namespace localworld
