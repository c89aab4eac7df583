#include "localworld/Memberships.h"

#include "localworld/Accounts.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Boosts.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

struct MembershipFacts {
    Membership membership;
    const char* gems;  // how many each month, and when the next ones come
    const char* told;  // which end he has been told of
    const char* over;  // the text that says so
};
constexpr MembershipFacts kMemberships[] = {
    {Membership::Resident, "residentGems", "residentUntil.told", "membership.over.resident"},
    {Membership::Club, "clubGems", "clubUntil.told", "membership.over.club"}};
constexpr const char* kMemberSince = "memberSince";

// Moves the date on.
int takeDueGems(Account& account, const MembershipFacts& facts) {
    Json monthly = account.facts[facts.gems];
    if (monthly.isNull()) return 0;
    const std::int64_t end = account.memberUntil(facts.membership);
    std::int64_t next = monthly["next"].integer();
    int gems = 0;
    for (; next <= Clock::date(); next += kMonths) gems += next < end ? int(monthly["gems"].integer()) : 0;
    monthly.set("next", next);
    account.facts.set(facts.gems, monthly);
    return gems;
}

bool isDue(const Account& account, const MembershipFacts& facts) {
    const Json& monthly = account.facts[facts.gems];
    return !monthly.isNull() && monthly["next"].integer() <= Clock::date();
}

}  // namespace

void extendMembership(World& world, Account& account, Membership membership, int months, int gemsMonthly,
                      std::optional<bool> fRenews) {
    const MembershipFacts& facts = kMemberships[int(membership)];
    payMonthlyGems(world, account);  // what the last one still owes to somebody who is away
    world.accounts().change(account, [&](Account& changed) {
        const std::int64_t now = Clock::date(), end = changed.memberUntil(membership);
        const Json before = end > now ? changed.facts[facts.gems] : Json();
        // Whoever had none until now, as with a pass, gets his first ones at once.
        const std::int64_t next = before["gems"].integer() ? before["next"].integer() : now;
        if (!changed.isResident()) changed.facts.set(kMemberSince, now);
        changed.setMember(membership, std::max(end, now) + months * kMonths, fRenews);
        // What is extended without gems keeps those that come already.
        const std::int64_t gems = std::max<std::int64_t>(gemsMonthly, before["gems"].integer());
        changed.facts.set(facts.gems, Json::object({{"gems", gems}, {"next", next}}));
    });
    payMonthlyGems(world, account);
    const Person* member = world.person(account.id);
    if (!member) return;
    tellBoost(world, *member);
    tellOthers(world, *member);
}

void payMonthlyGems(World& world, Account& account) {
    if (std::none_of(std::begin(kMemberships), std::end(kMemberships), [&](const MembershipFacts& facts) {
            return isDue(account, facts);
        })) {
        return;
    }
    world.store().together([&] {
        int gems = 0;
        world.accounts().change(account, [&](Account& changed) {
            for (const MembershipFacts& facts : kMemberships) gems += takeDueGems(changed, facts);
        });
        changePurse(world, account, 0, gems, "memberships");
        if (gems == 0) return;
        sendLetter(
            world,
            {.to = account.id,
             .subject = world.texts(account.id).text("membership.gems.subject"),
             .text = world.texts(account.id).text("membership.gems", {std::to_string(gems)}),
             .system = 1,
             .meta = "<meta><gems/></meta>",
             .kind = Letter::kNotice});
    });
}

void tellEndedMemberships(World& world, Account& account) {
    for (const MembershipFacts& facts : kMemberships) {
        const std::int64_t end = account.memberUntil(facts.membership);
        if (facts.membership == Membership::Resident && account.isInClub()) continue;
        if (!end || end > Clock::date() || account.facts[facts.told].integer() == end) continue;
        world.store().together([&] {
            world.accounts().change(account, [&](Account& changed) { changed.facts.set(facts.told, end); });
            sendLetter(
                world,
                {.to = account.id,
                 .subject = world.texts(account.id).text("membership.over.subject"),
                 .text = world.texts(account.id).text(facts.over),
                 .system = 1,
                 .meta = "<meta><renew/></meta>",
                 .kind = Letter::kNotice});
            const Person* here = world.person(account.id);
            if (!here) return;
            tellOwnDetails(world, *here);
            tellBoost(world, *here);
            tellOthers(world, *here);
        });
    }
}

static const World::Entry kMembershipDetails([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        details.isMember = account.isResident();
        details.isPlatinum = account.isInClub();
        details.isPlatinumInvited_ = account.isResident();  // the club takes every resident
        if (!fOwn) return;
        if (const std::int64_t since = account.facts[kMemberSince].integer()) details.dateMembershipStarted_ = since;
        const std::int64_t club = account.memberUntil(Membership::Club);
        // Members of the club live here, too.
        details.dateMembershipExpiration_ = std::max(account.memberUntil(Membership::Resident), club);
        details.datePlatinumExpiration_ = club;
        details.hasRecurringSubscription_ = account.renews(Membership::Resident);
        details.hasRecurringPlatinumSubscription_ = account.renews(Membership::Club);
    });
});

}  // namespace localworld
