#pragma once
#include <array>
#include <functional>
#include <map>
#include <optional>
#include <random>
#include <string>
#include <vector>

#include "runtime/Json.h"

namespace localworld {

// What all machines take, as content/slots.json has it.
struct SlotStakes {
    std::vector<int> bets;  // a line
    int shown = 0;          // at a time: the largest of which a play costs at most that part of the purse
    int partOfPurse = 0;
    int potBegins = 0, potEnds = 0, potGrowsPercent = 0;
    double potStakes = 0;  // a token brings the pot times the stake by this, on average

    static SlotStakes read(const std::string& content);
};

// One slot machine: its reels and what they pay, as content/slots.json has them. It knows neither players nor money:
// all amounts are times the bet per line. Nothing but chance decides.
class SlotRules {
public:
    static constexpr int kReels = 5, kRows = 3;
    using Chance = std::mt19937_64;

    explicit SlotRules(const runtime::Json& machine);
    static std::vector<SlotRules> read(const std::string& content);

    struct LineWin {
        int line = 0;
        int symbol = 0;  // 0: several cards mixed
        int length = 0;
        int pays = 0;
    };
    struct Spin {
        std::array<std::array<int, kRows>, kReels> window = {};
        std::vector<LineWin> lines;
        int potLine = -1;  // none: the pot stays
        int times = 1;     // what the lines pay is multiplied by this
        int freeSpins = 0;
        bool fBonus = false;
        int bonusLine = -1;  // none: symbols anywhere brought it
        int pays() const;    // the lines, multiplied

        int count(int symbol) const;
    };
    struct Bonus {
        int pays = 0, times = 1;
    };
    struct Play {
        std::vector<Spin> spins;  // the one that was paid for, then the free ones
        std::optional<Bonus> bonus;
    };
    // Asked before each spin: whether the pot falls. Then jackpots fill a line.
    Play play(Chance& chance, const std::function<bool()>& fPot = nullptr) const;

    // The safe that opens for pearls. Its prizes are ranks 0, 1 and 2.
    struct Safe {
        int rank = 0, pays = 0;
    };
    Safe crack(Chance& chance) const;
    int mostOfSafe() const { return safe_.back().pays; }

    const std::string& name() const { return name_; }
    int game() const { return game_; }
    const std::array<std::vector<int>, kReels>& reels() const { return reels_; }
    const std::map<int, std::array<int, 3>>& lines() const { return lines_; }
    int mixed() const { return mixed_; }
    const std::vector<int>& jackpots() const { return jackpots_; }  // two to five of them on a line
    int fiveJackpots() const { return jackpots_.back(); }
    const std::vector<int>& freeSpins() const { return freeSpins_; }
    // In the sister world, list by list, as its menus offer them: "200,250|500,600".
    const std::string& dazmoraBets() const { return dazmoraBets_; }
    bool fHasSafe() const { return !safe_.empty(); }
    // Of a game of others: what it calls its symbols. Empty for our own.
    const std::map<int, char>& letters() const { return letters_; }

private:
    struct Prize {
        int pays, percent;
    };
    static std::vector<Prize> prizes(const runtime::Json& list);
    static std::size_t draw(const std::vector<Prize>& prizes, Chance& chance);

    Spin spin(Chance& chance, bool fPot) const;
    void stopOnJackpots(Spin& spin, Chance& chance) const;
    LineWin best(const std::array<int, kReels>& line) const;

    std::string name_, dazmoraBets_;
    int game_ = 0;
    std::array<std::vector<int>, kReels> reels_;
    std::map<int, std::array<int, 3>> lines_;  // by symbol: three, four, five of it
    std::vector<int> jackpots_;
    int mixed_ = 0;
    int bonusBy_ = 0;
    std::vector<Prize> bonus_, bonusTimes_, safe_;
    std::vector<int> freeSpins_;  // three to five scatters
    std::map<int, char> letters_;
};

}  // namespace localworld
