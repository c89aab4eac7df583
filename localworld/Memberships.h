#pragma once
#include <optional>

#include "localworld/Accounts.h"

namespace localworld {

class World;

// What memberships bring: time, and gems each month. Account says who is a member, and until when.
// From now, or from the end of the present one. What was given or won renews nothing, and ends no renewal.
void extendMembership(World& world, Account& account, Membership membership, int months, int gemsMonthly,
                      std::optional<bool> fRenews = {});
// Gives what has come due since the last time.
void payMonthlyGems(World& world, Account& account);
// Tells it once, and by mail, too: who has been away reads it when he comes back.
void tellEndedMemberships(World& world, Account& account);

}  // namespace localworld
