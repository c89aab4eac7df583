/*
 * Public state of one table for others to read, filled by the apply overloads, with private parts
 * for the own player, the known names and the clock. initializePlayer has to come before news
 * about the own player: until then his getters answer -1 or empty, and his cards are ignored. The
 * two lists of the hand are shared pointers, which clearHand replaces.
 */
#pragma once
#include <map>

#include "client/poker/PokerTableRecords.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Ref;

// What the program knows of a card table, as the server tells it; and the clock of the turn.
class PokerGameCore : public runtime::Shared {
public:
    // Gets the ticks of a turn and how many there are: (0, 1) at its start, (1, 1) at its end.
    using Countdown = runtime::Callback<void(int ticks, int total)>;
    // Ticks that count as one second of a turn. The timer's period is derived from the normal
    // speed alone.
    static constexpr int NORMAL_POKER_SPEED = 40, FAST_POKER_SPEED = 20;

    explicit PokerGameCore(Countdown countdown);

    // The speed is static: it holds for every core at once, including one whose countdown is
    // running.
    static void setToNormalSpeed() { ticksPerSecond_ = NORMAL_POKER_SPEED; }
    static void setToFastSpeed() { ticksPerSecond_ = FAST_POKER_SPEED; }

    // Replaces the own player by a fresh one, so his seat, stake and cards have to be told again.
    // He is not added to playerArray.
    void initializePlayer(int id, const std::string& name) { me_ = runtime::make<poker::Player>(id, name); }

    // --- what the table tells ---
    void apply(const poker::TableNews& news);
    void apply(const poker::FreeSeats& news) { currentTable.seatAvailableArray = news.seat; }
    void apply(const poker::PlayerNews& news);
    void apply(const poker::PlayerLeft& news);
    void apply(const poker::Round& news);
    void apply(const poker::Turn& news);
    void apply(const poker::ValidTurns& news);
    void apply(const poker::YourCards& news);
    void apply(const poker::CommunityCards& news) { communityCards = poker::Card::list(news.card); }
    void apply(const poker::ShownCards& news);
    void apply(const poker::Result& news);

    // Empties only the list; the own player and the noted names remain.
    void resetPlayers() { playerArray.clear(); }
    void resetTimeout();
    // playerSeat() is also -1 without an own player, so comparing the two seats can match although
    // nobody has the turn.
    void clearSeat() { currentSeat = -1; }
    void clearCards();
    void clearHand();

    Ref<poker::Player> getPlayerByID(int id) const;
    // 0 means either no result for this player or a take of 0.
    int getTakeByPlayerID(int id) const;
    std::string getPlayerNameByID(int id) const;

    // The server's seconds less the two kept back for its answer, -1 before the first countdown.
    // It keeps its value after the clock stops.
    int clientTimeout() const { return timeout_; }
    // Becomes true with the first news about the own player and stays true for the life of this
    // core.
    bool isBoughtIn() const { return fBoughtIn_; }
    int playerID() const { return me_ ? me_->playerID : -1; }
    std::string playerName() const { return me_ ? me_->playerName : ""; }
    std::string playerNameDisplay() const { return me_ ? me_->playerNameDisplay() : ""; }
    int playerSeat() const { return me_ ? me_->playerSeat : -1; }
    int playerMinipot() const { return me_ ? me_->playerMinipot : -1; }
    int playerStake() const { return me_ ? me_->playerStake : -1; }
    int playerStatus() const { return me_ ? me_->playerGameStatus : -1; }
    std::vector<poker::Card> yourCards() const { return me_ ? me_->playerCards : std::vector<poker::Card>(); }

    poker::Table currentTable;
    std::vector<Ref<poker::Player>> playerArray;
    int underAgeMode = 0;
    int dealerSeat = -1, currentSeat = -1, totalPot = 0, currentRound = -1;
    std::vector<poker::Card> communityCards;
    // All -1 until the first ValidTurns. They keep their values when the turn passes on, so they
    // speak for the own turn only.
    int callAmount = -1, minRaiseAmount = -1, maxRaiseAmount = -1, incrementAmount = -1, allInAmount = -1;
    Ref<poker::Player> winningPlayer;
    int winningTakeAmount = 0;
    // Snapshots of this hand share them, and see what comes later.
    using Showdowns = std::shared_ptr<std::vector<Showdown>>;
    using Results = std::shared_ptr<std::vector<PokerResult>>;
    // Never null at the start or after clearHand, so both can be used without a check.
    Showdowns showdownArray = std::make_shared<std::vector<Showdown>>();
    Results resultArray = std::make_shared<std::vector<PokerResult>>();

private:
    void startCountdown(int timeout);
    void onTick();

    static inline int ticksPerSecond_ = NORMAL_POKER_SPEED;
    Countdown countdown_;
    Ref<poker::Player> me_;
    std::map<int, std::string> names_;
    bool fBoughtIn_ = false;
    int timeout_ = -1, ticks_ = 0;
    Ref<runtime::Timer> timer_;
};

}  // namespace zantalia
