#pragma once
#include <string>
#include <vector>

#include "client/model/ContestRecord.h"
#include "localworld/Accounts.h"
#include "localworld/Dates.h"
#include "localworld/messages.h"
#include "runtime/Json.h"

namespace localworld {

class World;

// One contest opens after the other, clothes and photos in turn. People vote on it while the next one is open, then it
// has a ranking. Its number counts them since 1970, so contests of the time before anybody played exist as well.
class Contests : public runtime::Shared {
public:
    static constexpr std::int64_t kEvery = kHours;  // as long it is open, and as long people vote
    static constexpr int kShown = 8;                // that are over

    struct Entry {
        std::int64_t id = 0;
        int contest = 0, player = 0;
        int charm = 0;  // what people think of it
        int out = 0;    // the round in which it left
        std::string caption;
        std::string file;         // its picture, when the content has it
        std::vector<int> things;  // the clothes that it shows
    };

    explicit Contests(World& world);

    // --- contests ---
    std::int64_t now() const;
    int newest() const;  // that takes entries; the one before it is voted on
    int voting() const { return newest() - 1; }
    zantalia::ContestRecord record(int contest);
    bool exists(int contest) const { return contest <= newest() && contest >= voting() - kShown; }

    // --- entries ---
    // The best first; who is still in before all others.
    std::vector<Entry> ranking(int contest);
    std::vector<Entry> alive(int contest);
    bool hasEntered(int contest, int player);
    // False when he may not, or has not the money.
    bool enter(Account& player, const zantalia::EnterContest& wish);
    // One for the first, one against the second.
    void vote(std::int64_t plus, std::int64_t minus);
    // As somebody sees them: without the words of whom he has blocked.
    zantalia::Entrant entrant(const Entry& entry, int reader);
    zantalia::RankedEntry ranked(const Entry& entry, int reader);
    // None when there is no such entry.
    std::string picture(std::int64_t entry, const std::string& file);

    // Sends home whoever loses a round, and gives the prizes of what is over.
    void goOn();
    // Developers don't wait.
    void skipOne();

    const runtime::Json& plan() const { return plan_; }

private:
    int roundOf(int contest) const;
    void fill(int contest);
    int charmOf(int contest, const std::vector<int>& things, int chance) const;
    std::vector<Entry> entries(int contest, const std::string& order);
    std::string captionFor(const Entry& entry, int reader);
    std::string copyOf(const Account& player, const zantalia::EnterContest& wish, int kind);
    void endRounds(int contest);
    void givePrizes(int contest);
    const runtime::Json& theme(int contest) const;

    World& world_;
    const runtime::Json plan_;
    std::int64_t skipped_ = 0;
    std::int64_t newestEntry_ = 0;  // its number is nobody else's, also once reports have taken it away
};

}  // namespace localworld
