/*
 * Stores a table's state as the news arrives, one apply overload for each kind of message, and
 * runs the clock of a turn. The own player is kept apart from the list of players, so news about
 * him goes to both objects. Showdowns and results pile up until clearHand starts new lists. The
 * clock goes from startCountdown through onTick to resetTimeout, which a result also calls to stop
 * it early.
 */
#include "client/poker/PokerGameCore.h"

#include <algorithm>

#include "client/poker/ZantaliaPokerGameUI.h"

namespace zantalia {

using runtime::make;

// The period stays 1000 / 40 = 25 ms at either speed. The fast speed only counts 20 ticks as a
// second, so a countdown of 10 becomes 200 ticks and is over after 5 real seconds.
PokerGameCore::PokerGameCore(Countdown countdown)
    : countdown_(std::move(countdown)),
      timer_(make<runtime::Timer>(1000.0 / NORMAL_POKER_SPEED, 0, runtime::Listener(this, &PokerGameCore::onTick))) {}

void PokerGameCore::apply(const poker::TableNews& news) {
    currentTable.tableID = news._tableID;
    currentTable.smallBlind = news.smallBlind;
    currentTable.defaultBuyin = news.defaultBuyin;
    underAgeMode = news.mode;
}

void PokerGameCore::apply(const poker::PlayerNews& news) {
    Ref<poker::Player> player = getPlayerByID(news.userID);
    if (!player) {
        player = make<poker::Player>(news.userID, news.playerName);
        player->apply(news);
        // A newcomer who is still unseen is dropped before his name is noted or the list grows.
        // Someone already listed stays, whatever his new status.
        if (player->playerGameStatus == poker::Player::kUnseen) return;
        playerArray.push_back(player);
    }
    player->apply(news);
    // Names outlive the players' entries, so a result can still name someone who has left.
    names_[news.userID] = news.playerName;
    if (!me_ || me_->playerID != news.userID) return;
    me_->apply(news);
    fBoughtIn_ = true;
}

void PokerGameCore::apply(const poker::PlayerLeft& news) {
    std::erase_if(playerArray, [&](const auto& player) { return player->playerID == news.userID; });
}

void PokerGameCore::apply(const poker::Round& news) {
    dealerSeat = news.dealer;
    currentRound = news.currentRound;
}

void PokerGameCore::startCountdown(int timeout) {
    constexpr int kOnTheWay = 2;  // seconds that the server's answer may take
    // A timeout of 30 leaves 28, at normal speed 28 * 40 = 1120 ticks. A timeout of 2 leaves 0:
    // the start is reported, but the timer is not started.
    timeout_ = timeout - kOnTheWay;
    ticks_ = 0;
    countdown_(0, 1);
    if (timeout_ != 0) timer_->start();
}

void PokerGameCore::apply(const poker::Turn& news) {
    currentSeat = news.inTurn;
    totalPot = news.pot;
    ZantaliaPokerGameUI::pctTimeoutScale = 0.5;
    // On the own turn the clock waits for ValidTurns, which brings its own timeout along with the
    // bids.
    if (currentSeat != playerSeat()) startCountdown(news.timeout);
}

void PokerGameCore::apply(const poker::ValidTurns& news) {
    callAmount = news.bid.call;
    minRaiseAmount = news.bid.minRaise;
    maxRaiseAmount = news.bid.maxRaise;
    incrementAmount = news.bid.step;
    allInAmount = news.bid.allin;
    ZantaliaPokerGameUI::pctTimeoutScale = 0.5;
    startCountdown(news.timeout);
    // Calling would take all he has, as with a call of 500 against an all-in of 300. This comes
    // after startCountdown because it needs the new timeout_.
    if (timeout_ != 0 && callAmount >= allInAmount) ZantaliaPokerGameUI::pctTimeoutScale = 2;
}

void PokerGameCore::onTick() {
    const int total = timeout_ * ticksPerSecond_;
    // The total is worked out anew at each tick, so a change of speed takes effect in the middle
    // of a turn.
    if (++ticks_ < total) return countdown_(ticks_, total);
    // The end is reported as (1, 1), not as (total, total). The reset follows the callback, so a
    // countdown started inside the callback would be stopped at once.
    countdown_(1, 1);
    resetTimeout();
}

void PokerGameCore::resetTimeout() {
    timer_->stop();
    ticks_ = 0;
}

void PokerGameCore::apply(const poker::YourCards& news) {
    if (me_) me_->updateCards(poker::Card::list(news.card));
}

void PokerGameCore::clearCards() {
    if (me_) me_->updateCards({});
}

void PokerGameCore::apply(const poker::ShownCards& news) {
    // The player is null if he is no longer in the list.
    showdownArray->push_back({getPlayerByID(news.userID), news.rank, poker::Card::list(news.cards.card),
                              poker::Card::list(news.hand.card), news.numRelevant});
}

void PokerGameCore::apply(const poker::Result& news) {
    constexpr int kNoTake = -100000;
    const Ref<poker::Player> player = getPlayerByID(news.userID);
    const int status = player ? player->playerGameStatus : int(poker::Player::kGone);
    resultArray->push_back({news.userID, news.take, getPlayerNameByID(news.userID), status, news.minipot});
    int winner = 0;
    winningTakeAmount = kNoTake;
    for (const PokerResult& result : *resultArray) {
        // Equal takes leave the earlier result in front: of -50, 120 and 120 the first 120 wins.
        // The search runs over all results again, so the winner may change with each one that
        // arrives.
        if (result.playerTake <= winningTakeAmount) continue;
        winningTakeAmount = result.playerTake;
        winner = result.playerID;
    }
    winningPlayer = getPlayerByID(winner);
    resetTimeout();
}

void PokerGameCore::clearHand() {
    // New lists instead of emptied ones: whoever still holds the old pointers keeps the finished
    // hand.
    showdownArray = std::make_shared<std::vector<Showdown>>();
    resultArray = std::make_shared<std::vector<PokerResult>>();
    winningPlayer = nullptr;
    currentRound = -1;
}

Ref<poker::Player> PokerGameCore::getPlayerByID(int id) const {
    const auto found = std::ranges::find_if(playerArray, [&](const auto& player) { return player->playerID == id; });
    return found == playerArray.end() ? nullptr : *found;
}

int PokerGameCore::getTakeByPlayerID(int id) const {
    // Searches from the back, so the latest result of a player counts.
    const auto found = std::find_if(
        resultArray->rbegin(), resultArray->rend(), [&](const PokerResult& result) { return result.playerID == id; });
    return found == resultArray->rend() ? 0 : found->playerTake;
}

std::string PokerGameCore::getPlayerNameByID(int id) const {
    const auto found = names_.find(id);
    return found == names_.end() ? "" : found->second;
}

}  // namespace zantalia
