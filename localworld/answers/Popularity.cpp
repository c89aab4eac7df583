// How much people like each other. Whatever somebody does for somebody else counts (Kindness), once a day.
#include "localworld/answers/Popularity.h"

#include "client/model/PlayerDetails.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/World.h"

namespace localworld {

void noteKindness(World& world, int from, int to, Kindness kindness) {
    if (from == to || !from) return;
    world.store().run("INSERT OR IGNORE INTO kindnesses VALUES (?, ?, ?, ?)", {to, from, int(kindness), dayNow()});
    const Person* here = world.person(to);
    if (here && here->fPlayer) tellOwnDetails(world, *here);
}

std::int64_t popularity(World& world, int player) {
    return world.store().one("SELECT COALESCE(SUM(points), 0) FROM kindnesses WHERE receiver = ?", {player}).number();
}

static const World::Entry kPopularityAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS kindnesses (receiver INTEGER, giver INTEGER, points INTEGER, day INTEGER,"
        " PRIMARY KEY (receiver, giver, points, day))");
    world.onDetails([&world](zantalia::PlayerDetails& details, const Account& account, bool) {
        details.valuePopularity_ = Long::from64(popularity(world, account.id));
    });
});

}  // namespace localworld
