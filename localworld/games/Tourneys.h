#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "localworld/Dates.h"
#include "localworld/games/SlotRules.h"

namespace localworld {

class World;

// Tournaments at a slot machine, one after the other: the same credits for everybody, prizes for the best, and so many
// people of the town that whoever plays best wins back what he pays. They are numbered since 1970.
class Tourneys {
public:
    static constexpr int kFee = 1000, kCredits = 900, kPrizes[] = {10000, 5000, 2500}, kTownspeople = 19;
    static constexpr std::int64_t kLasts = kHours;
    static constexpr std::int64_t kLastEntry = 3 * kMinutes;  // before the end: all credits can still be played
    static constexpr int kMachine = 304, kCasinoGame = 312;   // the jewel box: in the hall, and in the casino's list
    enum Status { kEntered = 1, kRanOutOfTime, kUsedAllCredits, kPaid = 5 };

    explicit Tourneys(World& world);

    static std::int64_t now();
    static std::int64_t startOf(std::int64_t tourney);
    static std::int64_t endOf(std::int64_t tourney) { return startOf(tourney + 1); }

    struct Entry {
        std::int64_t tourney = 0, created = 0, done = 0;
        int credits = 0, status = 0, prize = 0;
        std::int64_t score = 0;
    };
    std::optional<Entry> entry(int player, std::int64_t tourney);
    std::vector<Entry> entries(int player, int most);
    // Whoever plays already may go on until the end.
    static bool isOpen(std::int64_t tourney);
    // Costs the fee. False when he plays it already, or can't pay.
    bool enter(int player, std::int64_t tourney);
    // False when he has not so many credits, or the hour is over.
    bool take(int player, std::int64_t tourney, int credits);
    void score(int player, std::int64_t tourney, std::int64_t won, int leastStake);

    struct Place {
        int user = 0;
        std::int64_t score = 0;
    };
    std::vector<Place> places(std::int64_t tourney);
    // Pays for the hours that are over.
    void settle();

private:
    World& world_;
};

}  // namespace localworld
