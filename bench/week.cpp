// A hundred newcomers live in the local world for a week, in seconds: each comes once a day, and earns and spends in
// his own way. Prints what came and went by what it was for, and how everybody fares. Ends with status 1 when somebody
// is stuck without coins, or the books don't agree with the purses.
//   week [--dazmora] [PLAYERS] [DAYS]
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "bench/Newcomer.h"
#include "localworld/Dates.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

using namespace localworld;

namespace {

// Milliseconds. Six steps of 10000 make the 60000 of a minute, so the two constants can only be
// changed together.
constexpr double kStep = 10000;
constexpr int kStepsAMinute = 6;

void live(std::vector<Newcomer>& people, int days) {
    for (std::int64_t minute = 0; minute < days * 24 * 60; ++minute) {
        // They come one after the other, all day long.
        for (std::size_t i = 0; i < people.size(); ++i) {
            Newcomer& one = people[i];
            // Spreads the arrivals evenly over the day: of 100 people, number 1 comes at minute 14
            // and number 50 at minute 720.
            const std::int64_t comes = std::int64_t(i) * 24 * 60 / std::int64_t(people.size());
            // Minutes since he last came. The added day keeps the value from being negative, and
            // lets a visit run past midnight: who comes at 1425 is 20 minutes in at minute 5 of
            // the next day.
            const std::int64_t since = (minute - comes + 24 * 60) % (24 * 60);
            // The first condition holds him back on the first day, when minute 5 would otherwise
            // look like the rest of a visit that never began.
            const bool fHere = minute >= comes && since < one.habit().minutesADay;
            if (fHere && !one.isHere()) one.come();
            if (!fHere && one.isHere()) one.go();
            if (fHere) one.playMinute();
        }
        // Everybody acts first, and then the time of the world moves on by a minute. Those present
        // look after each step, so they notice what lasts less than a minute.
        for (int step = 0; step < kStepsAMinute; ++step) {
            runtime::Loop::get().step(kStep);
            for (Newcomer& one : people) {
                if (one.isHere()) one.watch();
            }
        }
    }
    // Called for everybody, also for those who have left already.
    for (Newcomer& one : people) one.go();
}

void tellBooks(World& world, int days) {
    std::printf("%-15s %10s %10s %8s %8s %12s\n", "a day, all", "coins in", "out", "gems in", "out", "most for one");
    // Sums are divided by the days, but the last column is not: it is the largest gain in a single
    // row of the books. What brings in the most coins comes first.
    for (const Row& row : world.store().rows(
             "SELECT why, sum(coinsIn), sum(coinsOut), sum(gemsIn), sum(gemsOut), max(coinsIn - coinsOut) FROM books "
             "GROUP BY why ORDER BY sum(coinsIn - coinsOut) DESC")) {
        std::printf("%-15s %10.0f %10.0f %8.1f %8.1f %12ld\n", row[0].text().c_str(), double(row[1].number()) / days,
                    double(row[2].number()) / days, double(row[3].number()) / days, double(row[4].number()) / days,
                    long(row[5].number()));
    }
}

void tellPeople(World& world, const std::vector<Newcomer>& people) {
    std::printf("\n%-15s %6s %10s %10s %10s %6s  %s\n", "", "people", "poorest", "middle", "richest", "level",
                "what paid best");
    for (const Newcomer::Habit& habit : Newcomer::habits()) {
        std::vector<std::int64_t> coins;
        int levels = 0;
        std::map<std::string, int> best;
        for (const Newcomer& one : people) {
            // Compared by address, so a Newcomer has to refer to the entry in habits() itself, not
            // to a copy.
            if (&one.habit() != &habit) continue;
            const Account& account = *world.accounts().find(one.id());
            coins.push_back(account.coins);
            levels += account.level;
            ++best[one.best()];
        }
        // A habit that nobody has gets no line. Below, at least one value is needed for the
        // poorest, the middle and the richest, and for cutting off the last comma.
        if (coins.empty()) continue;
        std::ranges::sort(coins);
        std::string ways;
        for (const auto& [way, count] : best) ways += way + " " + std::to_string(count) + ", ";
        ways.resize(ways.size() - 2);
        std::printf(
            "%-15s %6zu %10ld %10ld %10ld %6.1f  %s\n", habit.name, coins.size(), long(coins.front()),
            long(coins[coins.size() / 2]), long(coins.back()), double(levels) / double(coins.size()), ways.c_str());
    }
}

// Counts the players whose coins or gems differ from what the books say came in less what went
// out. One of the two is enough.
std::int64_t countWrong(World& world) {
    return world.store()
        .one(
            "SELECT count(*) FROM players WHERE (coins, gems) <> (SELECT sum(coinsIn - coinsOut), sum(gemsIn - "
            "gemsOut) FROM books WHERE player = players.id)")
        .number();
}

}  // namespace

int main(int argc, char** argv) {
    const bool fDazmora = argc > 1 && std::strcmp(argv[1], "--dazmora") == 0;
    // The option moves the numbers behind it by one place.
    const int first = fDazmora ? 2 : 1;
    const int count = argc > first ? std::atoi(argv[first]) : 100,
              days = argc > first + 1 ? std::atoi(argv[first + 1]) : 7;
    // Set before the world is made, so that it knows no other time than the one live() steps
    // through.
    runtime::Clock::useTestTime();
    auto world = runtime::make<World>(
        runtime::Files::shippedFolder() + "/../content", "", fDazmora ? World::Town::Dazmora : World::Town::Zantalia);
    // A third number seeds the chance, before any newcomer is made.
    if (argc > first + 2) runtime::Chance::begin(unsigned(std::atoi(argv[first + 2])));
    std::vector<Newcomer> people;
    // With room for all, no Newcomer moves to another address while the rest are added.
    people.reserve(std::size_t(count));
    for (int i = 0; i < count; ++i) {
        // As 37 and 100 have no common factor, a hundred people get each number from 0 to 99 once,
        // in mixed order: 0, 37, 74, 11. The search takes the share of each habit off until the
        // number falls below zero. With shares of 30 and 20, 37 becomes 7 and then -13, which
        // picks the second. The shares have to add up to 100, so that one is found.
        int share = i * 37 % 100;  // all habits at any time of the day
        const auto habit =
            std::ranges::find_if(Newcomer::habits(), [&](const auto& one) { return (share -= one.people) < 0; });
        people.emplace_back(world, i, *habit);
    }
    live(people, days);
    tellBooks(*world, days);
    tellPeople(*world, people);
    const auto stuck = std::ranges::count_if(people, &Newcomer::wasStuck);
    const std::int64_t wrong = countWrong(*world);
    std::printf("\n%ld stuck without coins; the books of %ld don't agree with their purse\n", long(stuck), long(wrong));
    // The newcomers were made with the world, so they go before it does.
    people.clear();
    world = nullptr;
    return stuck || wrong;
}
