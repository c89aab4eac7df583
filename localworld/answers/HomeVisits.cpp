// Once a day somebody of the town comes to see a player at home, says what he thinks of it and leaves a present.
#include "localworld/Catalogue.h"
#include "localworld/Homes.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using runtime::Clock;
using runtime::Json;

constexpr double kKnocksAfter = 40000, kStays = 240000, kLooksAround = 30000;
constexpr std::int64_t kDayLong = 24 * 3600 * 1000;
constexpr const char* kVisited = "visited";
constexpr int kHomeRating = 1;

bool isAtHome(const Person& player) {
    return player.fPlayer && player.room() && player.room()->owner() == player.id();
}

// Whoever lives here and is free; not the same one every day.
Person* chooseGuest(World& world, const Person& host) {
    std::vector<int> people;
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) people.push_back(id);
    }
    const std::int64_t today = Clock::date() / kDayLong;
    for (std::size_t i = 0; i < people.size(); ++i) {
        const int who = people[(std::size_t(today) * 5 + std::size_t(host.id()) + i) % people.size()];
        if (world.inhabitants().goOut(who, Ref<Room>(host.room()), Clock::now() + kStays)) return world.person(who);
    }
    return nullptr;
}

void bringPresent(World& world, Person& host, Person& guest) {
    const Json& presents = world.homes().presents();
    const std::int64_t today = Clock::date() / kDayLong;
    const auto& [name, words] = *std::next(presents.members().begin(), today % std::int64_t(presents.size()));
    const Item* item = world.catalogue().itemAt("i/furniture/" + name);
    if (!item) return;
    world.store().together([&] {
        world.store().run("INSERT OR REPLACE INTO ratings VALUES (?, ?, ?, ?)",
                          {kHomeRating, host.id(), guest.id(), today % 2 ? 500 : 400});
        noteGift(world, guest, host.id(), world.accounts().give(host.id(), *item, 1, "a"));
    });
    guest.chat(words.text());
    // His home looks again for what he has.
    auto echo = Message::makeMessage(MsgTag::kTagMessageEcho);
    echo->addInteger(Tag::kTagUser, guest.id());
    echo->addString(Tag::kTagText, "updateFurniture");
    if (host.town) host.town->send(*echo);
}

void knock(World& world, int player) {
    Person* host = world.person(player);
    const std::int64_t today = Clock::date() / kDayLong;
    if (!host || !isAtHome(*host) || host->account.facts[kVisited].integer() == today) return;
    Person* guest = chooseGuest(world, *host);
    if (!guest) return;
    world.accounts().change(host->account, [&](Account& account) { account.facts.set(kVisited, today); });
    runtime::Loop::get().callAt(Clock::now() + kLooksAround, {&world, [&world, player, who = guest->id()] {
                                                                  Person *host = world.person(player),
                                                                         *guest = world.person(who);
                                                                  const bool fBoth = host && guest && isAtHome(*host) &&
                                                                                     guest->room() == host->room();
                                                                  if (fBoth) bringPresent(world, *host, *guest);
                                                              }});
}

}  // namespace

void addHomeVisits(World& world) {
    world.onArrival([&world](Person& player) {
        if (!isAtHome(player)) return;
        runtime::Loop::get().callAt(Clock::now() + kKnocksAfter,
                                    {&world, [&world, id = player.id()] { knock(world, id); }});
    });
}

}  // namespace localworld
