#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// A jackpot that waits, one that somebody won, or the small prize of a try that missed it. Members play for one,
// everybody else for another.
struct Jackpot {
    enum Kind { kGems = 1, kCoins = 2 };
    static constexpr int kTokensForTry = 1;       // that it costs
    static constexpr double kMachineRuns = 4000;  // milliseconds, until one sees what has become of a try

    int type = 0;
    int won = 0, waiting = 0;  // how much
    bool fJackpot = false, fResident = false;
    int winner = 0;
    std::string winnerName, winnerThumbnail;
    std::int64_t timeWon = 0;

    bool isGems() const { return type == kGems; }
    std::string getWinnerThumbnailURL() const;  // empty without a picture

    void fields(const auto& field) {
        field(Tag::kTagType, type);
        field.ifSet(Tag::kTagSize, won, Tag::kTagPrize, fJackpot, Tag::kTagResident, fResident);
        field.ifSet(Tag::kTagUser, winner, Tag::kTagName, winnerName, Tag::kDBThumbnailURL, winnerThumbnail);
        field.ifSet(Tag::kTagTime, timeWon, Tag::kTagDisplayText, waiting);
    }
};

// The last one that was won, and what stands now.
struct Jackpots {
    std::optional<Jackpot> last, resident, tourist;

    // Whoever hears of them tells all.
    static const Jackpots& known();
    static void heard(const Jackpots& news);

    void fields(const auto& field) {
        field(Tag::kTagLast, last, Tag::kTagResident, resident, Tag::kTagTourist, tourist);
    }
};

// Somebody has won; and what became of one's own try.
RECORD(JackpotWon, (Jackpot, prize, kTagPrize))
RECORD(JackpotTried, (std::optional<Jackpot>, prize, kTagPrize), (bool, fTried, kTagStatus), (int, tokens, kTagToken),
       (Long, secondsToNext, kDBJackpotTry))

}  // namespace zantalia
