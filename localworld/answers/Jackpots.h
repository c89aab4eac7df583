#pragma once

namespace localworld {

struct Account;

// Seconds until he may try for the jackpot again.
int secondsToJackpot(const Account& account);

}  // namespace localworld
