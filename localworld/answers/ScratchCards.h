#pragma once

namespace zantalia {
struct PlayerDetails;
}

namespace localworld {

struct Account;

// How many scratch cards he has had today, and how many wait.
void addScratchCardsTo(zantalia::PlayerDetails& details, const Account& account);

}  // namespace localworld
