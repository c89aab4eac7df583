// Which small offer stands on a player's bottom bar, and what it pays.
#include "client/ads/incentives/Incentive.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Relations.h"
#include "localworld/World.h"
#include "localworld/answers/Payments.h"
#include "localworld/answers/Social.h"

namespace localworld {
namespace {

using zantalia::Incentive;
using zantalia::IncentiveAction;
using zantalia::SreqIncentiveBanners;

constexpr const char* kPartied = "incentive.partied";
enum { kPromised = 1, kPaid };

struct SmallOffer {
    int id;
    const char* banner;
    int coins;
    bool (*fDue)(World&, const Account&);
    bool (*fDone)(World&, const Account&);
};

// The first that holds is shown.
const SmallOffer kSmallOffers[] = {
    // Saving itself pays.
    {IncentiveAction::ACTION_ID_REGISTER, "register", 0, [](World&, const Account& a) { return a.isGuest(); },
     [](World&, const Account& a) { return !a.isGuest(); }},
    // On the first day somebody there tells him of it.
    {IncentiveAction::ACTION_ID_CHARM_PARTY, "charm_party", 100,
     [](World& world, const Account& a) {
         return world.isDazmora() && a.facts[kPartied].isNull() && a.created < dayBegan();
     },
     [](World&, const Account& a) { return !a.facts[kPartied].isNull(); }},
    {IncentiveAction::ACTION_ID_FIND_FRIENDS, "find_friends", 100,
     [](World& world, const Account& a) { return friendsOf(world, a.id).empty(); },
     [](World& world, const Account& a) { return !friendsOf(world, a.id).empty(); }},
    {IncentiveAction::ACTION_ID_UPGRADE, "upgrade", 100,
     [](World&, const Account& a) { return a.level >= 3 && !a.isResident(); },
     [](World&, const Account& a) { return a.isResident(); }},
    {IncentiveAction::ACTION_ID_FACE_BOOK_CONNECT, "facebook_connect", 100,
     [](World&, const Account& a) { return !isOnLamppost(a); },
     [](World&, const Account& a) { return isOnLamppost(a); }},
    {IncentiveAction::ACTION_ID_BUY_GEMS, "buy_gems", 0, [](World&, const Account&) { return gemCampaignEnds() > 0; },
     [](World&, const Account&) { return false; }},
};

std::string promised(const SmallOffer& action) { return "incentive." + std::to_string(action.id); }
std::string answered(const SmallOffer& action) { return promised(action) + ".day"; }

void remember(World& world, Account& account, const std::string& fact, std::int64_t value) {
    world.accounts().change(account, [&](Account& changed) { changed.facts.set(fact, value); });
}

std::int64_t coinsOf(const World& world, const SmallOffer& offer) {
    return offer.id == IncentiveAction::ACTION_ID_REGISTER ? coinsForSaving(world) : coinsHere(world, offer.coins);
}

// Whoever has done what he was promised coins for gets them, once.
void settle(World& world, Person& person) {
    for (const SmallOffer& action : kSmallOffers) {
        if (person.account.facts[promised(action)].integer() != kPromised || !action.fDone(world, person.account))
            continue;
        world.store().together([&] {
            remember(world, person.account, promised(action), kPaid);
            if (action.id != IncentiveAction::ACTION_ID_REGISTER)
                changePurse(world, person.account, coinsOf(world, action), 0, "small offers");
        });
        world.tell(person.id(),
                   *messageWith(MsgTag::kTagMessageIncentiveNotification,
                                IncentiveNotificationNews{.type = action.id, .coins = int(coinsOf(world, action))}));
    }
}

// Who does it by himself is paid, too.
void promise(World& world, Account& account, int action) {
    for (const SmallOffer& offer : kSmallOffers) {
        if (offer.id == action && account.facts[promised(offer)].isNull())
            remember(world, account, promised(offer), kPromised);
    }
}

// Each is offered until the player answers it, and again the next day, as long as it pays.
Incentive due(World& world, Person& person) {
    Account& account = person.account;
    if (account.isExpected()) return {.kserror = Kserror::Missing};
    const bool fAlone = person.room() && person.room()->people().size() == 1;
    for (const SmallOffer& action : kSmallOffers) {
        if (!action.fDue(world, account) || account.facts[answered(action)].integer() == dayBegan()) continue;
        if (account.facts[promised(action)].integer() == kPaid) continue;
        if (action.id == IncentiveAction::ACTION_ID_FIND_FRIENDS && fAlone) break;  // it waits for company
        if (account.facts[promised(action)].isNull()) remember(world, account, promised(action), kPromised);
        return {.longIncentiveId = action.id,
                .bannerId = action.banner,
                .actionId = action.id,
                .coins = int(coinsOf(world, action)),
                .expireDate = action.id == IncentiveAction::ACTION_ID_BUY_GEMS ? gemCampaignEnds() : 0};
    }
    return {.kserror = Kserror::Missing};
}

void answerBanner(World& world, Connection& by, const Question<zantalia::IncentiveWish>& asked) {
    Person& person = *by.person();
    if (asked.action == SreqIncentiveBanners::KactionRequestCurrent) {
        settle(world, person);
        return by.answer(asked, due(world, person));
    }
    const SmallOffer* action =
        std::ranges::find(kSmallOffers, asked.id, [](const SmallOffer& a) { return std::int64_t(a.id); });
    if (action == std::end(kSmallOffers)) return by.answer(asked, Incentive{.kserror = Kserror::Missing});
    remember(world, person.account, answered(*action), dayBegan());
    by.answer(asked, Incentive{.longIncentiveId = asked.id});
}

}  // namespace

static const World::Entry kIncentivesAnswers([](World& world) {
    world.on(MsgTag::kTagMessageIncentiveActions, &answerBanner);
    world.onDeed([&world](Person& person, const std::string& deed) {
        if (!person.fPlayer) return;
        if (deed == "party(guest)") {
            if (world.isDazmora()) promise(world, person.account, IncentiveAction::ACTION_ID_CHARM_PARTY);
            remember(world, person.account, kPartied, 1);
        }
        if (deed == "save()") promise(world, person.account, IncentiveAction::ACTION_ID_REGISTER);
        if (deed == "friend()") promise(world, person.account, IncentiveAction::ACTION_ID_FIND_FRIENDS);
        if (deed == "party(guest)" || deed == "friend()" || deed == "save()") settle(world, person);
    });
    // What no deed tells of.
    world.onHeartbeat([&world] {
        for (const auto& [id, person] : std::map(world.people())) {
            if (person->fPlayer) settle(world, *person);
        }
    });
});

}  // namespace localworld
