#pragma once
#include <cstdint>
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
int postman(const World& world);  // in whose name the town itself writes
// Today, to that player, letters and comments together: he looks through them all.
bool hasWrittenEnough(World& world, int from, int to);
void takeLetterBack(World& world, int receiver, std::int64_t letter);
// With what it asks: "<friend/>".
void takeRequestBack(World& world, int receiver, int sender, const std::string& mark);

// What he wants to be written to about: the bits of "kDBNotify", all set at first.
std::uint32_t wishesForLetters(const Account& account);
void setWishesForLetters(Account& account, std::uint32_t wishes);

// Where letters from outside reach him.
inline constexpr std::string_view kMailsHere = "@lanterns.example";
std::string mailAddress(const Account& account);

// What lies in his box, and what he hasn't read on his profile: the top bar shows both.
InboxReply countLetters(World& world, int player);
void tellCounts(World& world, int player);
CountReply countNewComments(World& world, int player);
void tellNewComments(World& world, int player);

}  // namespace localworld
