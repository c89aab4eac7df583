// Whoever has come hears of something worth doing: on each of his first evenings, and after a week.
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using runtime::Clock;

constexpr const char* kLedOn = "ledOn";  // the day on which he last heard it

// People have only just received him.
bool isInFirstHour(const Account& account) { return std::abs(Clock::date() - account.created) < kHours; }

bool hearsItToday(World& world, const Person& player) {
    constexpr int kFirstEvenings = 7;
    const bool fOften = timesDone(world, player.id(), "evenings") <= kFirstEvenings;
    return std::abs(dayBegan() - player.account.facts[kLedOn].integer()) >= (fOften ? kDays : kWeeks);
}

// The player is where everybody begins, with nothing to do.
bool standsAbout(const World& world, const Person& player) {
    constexpr double kStandsAbout = 25000;
    return player.room()->path() == world.firstRoom() && player.activity == 1 && !player.account.isExpected() &&
           player.hasBeenStill(kStandsAbout) && !player.isAway();
}

void showOne(World& world, const Person& player) {
    if (!world.inhabitants().leadOn(player)) return;
    world.accounts().change(player.account, [](Account& changed) { changed.facts.set(kLedOn, dayBegan()); });
}

void lookAfter(World& world, const Person& player) {
    constexpr double kLooksRound = 8000;
    if (isInFirstHour(player.account)) {
        if (standsAbout(world, player)) showOne(world, player);
    } else if (hearsItToday(world, player)) {
        const auto tell = [&world, id = player.id()] {
            const Person* here = world.person(id);
            if (here && hearsItToday(world, *here)) showOne(world, *here);
        };
        runtime::Loop::get().callAt(Clock::now() + kLooksRound, {&world, tell});
    }
}

}  // namespace

static const World::Entry kEveningsAnswers([](World& world) {
    world.onDay([&world](Person& player) { lookAfter(world, player); });
});

}  // namespace localworld
