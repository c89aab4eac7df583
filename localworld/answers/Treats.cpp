// What the seasons' baskets and eggs hold: a sweet every five minutes, and a dozen a day. The program has drawn it
// already.
#include "client/model/Kearnitem.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"

namespace localworld {

using zantalia::Kearnitem;

static constexpr std::int64_t kBetweenTreats = 5 * 60000;
static constexpr int kTreatsADay = 12;
static constexpr int kSeasons[] = {Kearnitem::ChristmasStockingPrizes, Kearnitem::TickOrTreat, Kearnitem::EasterEggs};

static Kserror take(World& world, Account& account, const Item* item, const std::string& season) {
    if (!item || !item->subtype.starts_with("can")) return Kserror::NotPossible;
    if (Clock::date() < account.facts["treats"][season].integer() + kBetweenTreats) return Kserror::TooSoon;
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

bool earnTreat(World& world, Connection& by, const Message& asked) {
    const int season = asked.getInteger(Tag::kTagEvent), id = asked.getInteger(Tag::kTagItem);
    if (std::ranges::find(kSeasons, season) == std::end(kSeasons)) return false;
    Person& person = *by.person();
    const Kserror status = take(world, person.account, world.catalogue().item(id), std::to_string(season));
    auto reply = by.reply(asked);
    reply->addInteger(Tag::kTagItem, id);
    reply->addInteger(Tag::kTagStatus, status.code());
    reply->addLong(Tag::kTagNext, Long::from64(kBetweenTreats));
    by.send(*reply);
    if (status != Kserror::Success || !person.info) return true;
    auto news = Message::makeMessage(MsgTag::kTagMessageEarnItem);  // there is more in his wardrobe
    news->addInteger(Tag::kTagItem, id);
    news->addInteger(Tag::kTagStatus, 1);
    person.info->send(*news);
    return true;
}

}  // namespace localworld
