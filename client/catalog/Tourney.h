#pragma once
#include <map>
#include <vector>

#include "client/core/helpers/Kenum.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/protocol/Fields.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

using runtime::Ref;

class CasinoGame;

// The number of a tournament. There is one object for each number, so they are compared by identity.
class IdTourney : public runtime::Shared {
public:
    static Ref<IdTourney> mk(Long value);
    Long v() const { return value_; }
    std::string toString() const { return std::to_string(value_.to64()); }

    explicit IdTourney(Long value) : value_(value) {}
    ~IdTourney() override;

private:
    Long value_;
};

// How far the player is in a tournament.
class Ktourneystatus : public Kenum {
public:
    using Kenum::Kenum;
    static const Ktourneystatus Unfinished, Entered, RanOutOfTime, UsedAllCredits, Refunded, CompletedAndPaid;
    static const Ktourneystatus& fromValue(int value);
    int value() const { return int(number()); }
    bool fOpen() const { return value() <= 1; }
};

class Ktourneyslots : public Kenum {
public:
    constexpr Ktourneyslots(int value, const char* name) : Kenum(std::int64_t(value)), name_(name) {}
    static const Ktourneyslots Hourly, Evening;
    static const Ktourneyslots& fromValue(int value);
    int value() const { return int(number()); }
    std::string name() const { return name_; }

private:
    const char* name_;
};

// An entry of the leaderboard: who, and in which place, from 0 on.
struct Tourneyscore {
    int userid = 0, itourneyscore = 0;
};

// What the server tells of a tournament. Places count from 0; `most` may enter.
RECORD(TourneyPrize, (int, place, kDBPosition), (Long, coins, kDBPrize))
RECORD(TourneyNews, (Long, id, kDBContestID), (int, gameID, kDBGameID), (Long, bet, kDBBet), (int, type, kDBType),
       (int, players, kDBCount), (int, most, kDBCanEnter, ifSet), (int, winners, kDBCanWin), (int, credits, kDBChips),
       (int, spins, kDBRounds, ifSet), (std::int64_t, start, kDBStart), (std::int64_t, end, kDBEnd),
       (std::int64_t, done, kDBDone), (Long, total, kDBTotal), (std::vector<TourneyPrize>, prizes, kDBPrize, anyTag))

// A tournament at a slot machine.
class Tourney : public runtime::EventDispatcher {
public:
    static constexpr int cLeaderboardTourneyEntries = 7;
    static constexpr char EVENT_MY_SCORE_CHANGED[] = "event_my_score_changed",
                          EVENT_MY_CREDIT_CHANGED[] = "event_my_credits_changed";
    // Stands for no tournament. Nothing else does.
    static Tourney& None();

    // The one that the manager has of that number, brought up to date, or a new one that it doesn't have yet.
    static Ref<Tourney> fromMessage(const TourneyNews& news);
    void update(const TourneyNews& news);

    const Tourneyscore* tourneyscoreMe() const;
    int itourneyscoreMe() const;  // -1: not among them
    // Both belong to the machine.
    void setScoreAndCredits(const Ref<NumberTweened>& score, const Ref<NumberTweened>& credits);
    bool fMyScoreAndCreditReady() const { return score_ && credits_; }
    double scoreTweening() const { return score_->valueTweening(); }
    double creditTweening() const { return credits_->valueTweening(); }
    double getMillisecondsLeft() const;
    static std::string formatTimeLeft(double milliseconds);  // "1 day 2 hours 5 minutes"
    int getHoursLeft() const;                                // on the calendar, from hour to hour
    std::vector<std::pair<int, double>> getRgObjectCoinPrize() const;
    bool fPartialComplete() const { return fPartialComplete_; }
    void setFPartialComplete(bool fPartial);

    Ref<IdTourney> id;
    CasinoGame* casinogame = nullptr;  // none: it is not played here
    Long coinEntry;
    const Ktourneyslots* ktourneyslots = nullptr;
    Long coinPrizePool;
    int cplayerCurrent = 0, cplayerMax = 0, cplayerCanWin = 0, cSpins = 0, creditsStarting = 0;
    std::map<int, Long> mp_rank_coin;
    std::int64_t dateStart = 0, dateEnd = 0, dateWillFinish = 0;
    const Ktourneystatus* ktourneystatus = nullptr;
    std::vector<Tourneyscore> rgtourneyscore;

private:
    void onScore() { dispatchEvent(runtime::Event(EVENT_MY_SCORE_CHANGED)); }
    void onCredits() { dispatchEvent(runtime::Event(EVENT_MY_CREDIT_CHANGED)); }

    bool fPartialComplete_ = false;
    Ref<NumberTweened> score_, credits_;
};

// Knows all tournaments, and which of them the player is playing.
class TourneyMan : public runtime::EventDispatcher {
public:
    using List = std::vector<Ref<Tourney>>;
    static constexpr char EVENT_TOURNEY_PLAYING_CHANGED[] = "tourney_playing_changed";
    static TourneyMan& inst();
    static void reset();

    Tourney& tourneyPlaying() const { return *playing_; }
    void setTourneyPlaying(Tourney& tourney);
    List& getRgTourney(bool fFinished = false) { return fFinished ? finished_ : current_; }
    void clearRgTourney(bool fFinished = false) { getRgTourney(fFinished).clear(); }
    // Those that the player has begun come first.
    List getRgTourneyInKtourney(const Ktourneyslots& kind) const;
    Tourney& getTourneyByID(const Ref<IdTourney>& id) const { return find(current_, id); }
    Tourney& getTourneyFinishedByID(const Ref<IdTourney>& id) const { return find(finished_, id); }
    void addTourney(const Ref<Tourney>& tourney);
    void addTourneyFinished(const Ref<Tourney>& tourney);

private:
    static Tourney& find(const List& list, const Ref<IdTourney>& id);

    List current_, finished_;
    Ref<Tourney> playing_{&Tourney::None()};
};

}  // namespace zantalia
