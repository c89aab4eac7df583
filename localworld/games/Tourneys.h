#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "localworld/games/SlotRules.h"

namespace localworld {

class World;

// The hourly tournament at the jewel box: the same credits for everybody, three prizes, and so many people of the town
// that whoever plays best wins back what he pays. Its number is the hour.
class Tourneys {
public:
    static constexpr int kFee = 1000, kCredits = 900, kPrizes[] = {10000, 5000, 2500}, kTownspeople = 19;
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
