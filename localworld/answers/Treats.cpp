// What the seasons' baskets and eggs hold: a sweet every five minutes, and a dozen a day. The program has drawn it
// already.
#include "localworld/answers/Treats.h"

#include "client/model/Kearnitem.h"
#include "client/world/seasons/SeasonPlaces.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "runtime/Clock.h"

namespace localworld {

using runtime::Clock;
using zantalia::EarnedItem;
using zantalia::EarnItem;
using zantalia::kBetweenTreats;
using zantalia::Kearnitem;

static constexpr int kTreatsADay = 12;
static constexpr int kSeasons[] = {Kearnitem::ChristmasStockingPrizes, Kearnitem::TickOrTreat, Kearnitem::EasterEggs};

static Kserror take(World& world, Account& account, const Item* item, const std::string& season) {
    if (!item || !item->subtype.starts_with("can")) return Kserror::NotPossible;
    if (std::abs(Clock::date() - account.facts["treats"][season].integer()) < kBetweenTreats) return Kserror::TooSoon;
    if (today(account, "treats") >= kTreatsADay) return Kserror::TooSoon;
    world.store().together([&] {
        world.accounts().give(account.id, *item);
        world.accounts().change(account, [&](Account& changed) {
            runtime::Json treats = changed.facts["treats"];
            treats.set(season, Clock::date());
            changed.facts.set("treats", treats);
            addToday(changed, "treats", 1);
        });
    });
    return Kserror::Success;
}

bool earnTreat(World& world, Connection& by, const Question<EarnItem>& asked) {
    if (std::ranges::find(kSeasons, asked.kearnitem) == std::end(kSeasons)) return false;
    const int id = asked.itemid;
    Person& person = *by.person();
    const Kserror status = take(world, person.account, world.catalogue().item(id), std::to_string(asked.kearnitem));
    by.answer(asked, EarnedItem{id, status.code(), Long::from64(kBetweenTreats)});
    if (status == Kserror::Success) {
        world.tell(person.id(), *messageWith(MsgTag::kTagMessageEarnItem, zantalia::WardrobeNews{id, true}));
    }
    return true;
}

}  // namespace localworld
