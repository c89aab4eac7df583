#include "localworld/Memberships.h"

#include "localworld/Accounts.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/World.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

constexpr std::int64_t kMonth = 30 * kDays;

// Where an account keeps it: its end, and beside it what it brings.
struct MembershipFacts {
    const char *until, *terms;
};
constexpr MembershipFacts kResident{"residentUntil", "residentTerms"}, kClub{"clubUntil", "clubTerms"};

// What one membership owes at the moment: moves the terms on.
int dueGems(Account& account, const MembershipFacts& facts) {
    Json terms = account.facts[facts.terms];
    if (terms.isNull()) return 0;
    std::int64_t until = account.facts[facts.until].integer(), next = terms["next"].integer();
    int gems = 0;
    for (; next <= Clock::date(); next += kMonth) {
        if (next >= until && terms["renews"].flag()) until = next + kMonth;
        if (next < until) gems += int(terms["gems"].integer());
    }
    terms.set("next", next);
    account.facts.set(facts.terms, terms);
    account.facts.set(facts.until, until);
    return gems;
}

}  // namespace

void extendMembership(World& world, Account& account, Membership membership, int months, int gemsMonthly,
                      bool fRenews) {
    const MembershipFacts& facts = membership == Membership::Club ? kClub : kResident;
    world.accounts().change(account, [&](Account& changed) {
        const std::int64_t now = Clock::date(), before = changed.facts[facts.until].integer();
        const Json& terms = changed.facts[facts.terms];
        const std::int64_t next = before > now && !terms.isNull() ? terms["next"].integer() : now;
        changed.facts.set(facts.until, std::max(before, now) + months * kMonth);
        changed.facts.set(facts.terms, Json::object({{"gems", gemsMonthly}, {"next", next}, {"renews", fRenews}}));
        if (changed.facts["memberSince"].isNull()) changed.facts.set("memberSince", now);
    });
    payMonthlyGems(world, account);
}

void payMonthlyGems(World& world, Account& account) {
    const auto due = [&](const MembershipFacts& facts) {
        const Json& terms = account.facts[facts.terms];
        return !terms.isNull() && terms["next"].integer() <= Clock::date();
    };
    if (!due(kResident) && !due(kClub)) return;
    int gems = 0;
    world.store().together([&] {
        world.accounts().change(
            account, [&](Account& changed) { gems = dueGems(changed, kResident) + dueGems(changed, kClub); });
        changePurse(world, account, 0, gems);
    });
}

void cancelMemberships(World& world, Account& account) {
    world.accounts().change(account, [](Account& changed) {
        for (const MembershipFacts* facts : {&kResident, &kClub}) {
            Json terms = changed.facts[facts->terms];
            if (terms.isNull()) continue;
            terms.set("renews", false);
            changed.facts.set(facts->terms, terms);
        }
    });
}

void addMembershipTo(MessageBody& body, const Account& account, bool fOwn) {
    body.addBoolean(Tag::kDBMemberIsCurrent, account.isResident());
    body.addBoolean(Tag::kDBIsPlatinumResident, account.isInClub());
    body.addBoolean(Tag::kDBIsPlatinumInvited, account.isResident());  // the club takes every resident
    if (!fOwn) return;
    const auto addDate = [&](Tag tag, const char* fact) {
        if (const std::int64_t date = account.facts[fact].integer()) body.addLong(tag, Long::from64(date));
    };
    addDate(Tag::kDBStartMembership, "memberSince");
    addDate(Tag::kDBMembershipExpireDate, kResident.until);
    addDate(Tag::kDBPlatinumExpiration, kClub.until);
    body.addBoolean(Tag::kDBHasRecurringSubscription, account.facts[kResident.terms]["renews"].flag());
    body.addBoolean(Tag::kDBHasRecurringPlatinumSubscription, account.facts[kClub.terms]["renews"].flag());
    body.addBoolean(Tag::kDBHasQuickBuy, !account.facts["card"].isNull());
}

}  // namespace localworld
