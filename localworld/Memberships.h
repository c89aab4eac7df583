#pragma once
#include "localworld/messages.h"

namespace localworld {

struct Account;
class World;

// Residents and members of the club: until when, and the gems that come with it each month.
enum class Membership { Resident, Club };

// From now, or from the end of the present one.
void extendMembership(World& world, Account& account, Membership membership, int months, int gemsMonthly, bool fRenews);
// Gives what has come due, and goes on with what nobody has cancelled.
void payMonthlyGems(World& world, Account& account);
void cancelMemberships(World& world, Account& account);
void addMembershipTo(MessageBody& body, const Account& account, bool fOwn);

}  // namespace localworld
