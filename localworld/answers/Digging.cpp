// Who holds a shovel can dig, anywhere: a few times a day there is something, and after that only sand.
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/answers/Clothes.h"
#include "localworld/games/PrizeGoods.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;
using runtime::Json;

static constexpr char kFact[] = "finds";

static bool holdsShovel(World& world, const Account& account, int shovel) {
    return std::ranges::any_of(wornBy(world, account), [&](const Owned& thing) {
        return thing.item->id == shovel && thing.item->move == "digger";
    });
}

// Without an item: sand.
static Won findFor(World& world, Account& account, int shovel) {
    const Json& digging = world.plan("prizes")["digging"];
    const std::int64_t day = dayNow();
    const Json before = account.facts[kFact];
    const int count = before["day"].integer() == day ? int(before["count"].integer()) : 0;
    if (count >= digging["aDay"].integer()) return {};
    const Json& own = digging["with"][std::to_string(shovel)];  // magic ones know what they look for
    const Json& find = Chance::oneOf(own.isNull() ? digging["finds"] : own);
    const Won won{.item = world.catalogue().item(int(find[0].integer())), .count = int(find[1].integer())};
    world.store().together([&] {
        world.accounts().change(account, [&](Account& changed) {
            changed.facts.set(kFact, Json::object({{"day", day}, {"count", count + 1}}));
        });
        giveWon(world, account, won);
    });
    return won;
}

static const World::Entry kDiggingAnswers([](World& world) {
    world.on(MsgTag::kTagMessageDig, [&world](Connection& by, const Question<Dig>& asked) {
        Person& person = *by.person();
        const int shovel = asked.itemid;
        if (!holdsShovel(world, person.account, shovel)) return;
        const Won won = findFor(world, person.account, shovel);
        using Prize = zantalia::DigPrizeNews;
        by.answer(asked, zantalia::DigReply{
                             won.item ? Prize{won.item->id, won.item->url, won.item->name} : Prize{.itemid = shovel}});
        world.did(person, "dig()");
    });
});

}  // namespace localworld
