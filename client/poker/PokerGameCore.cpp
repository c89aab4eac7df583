#include "client/poker/PokerGameCore.h"

#include <algorithm>

#include "client/poker/ZantaliaPokerGameUI.h"

namespace zantalia {

using runtime::make;

PokerGameCore::PokerGameCore(Countdown countdown)
    : countdown_(std::move(countdown)),
      timer_(make<runtime::Timer>(1000.0 / NORMAL_POKER_SPEED, 0, runtime::Listener(this, &PokerGameCore::onTick))) {}

void PokerGameCore::tableDataReceived(int tableID, int smallBlind, int defaultBuyin, int mode) {
    currentTable.tableDataUpdate(tableID, smallBlind, defaultBuyin);
    underAgeMode = mode;
}

void PokerGameCore::playerDataReceived(int id, const std::string& name, int seat, int minipot, int stake,
                                       const std::string& clientStatus, const std::string& gameStatus) {
    Ref<poker::Player> player = getPlayerByID(id);
    if (!player) {
        player = make<poker::Player>(id, name);
        player->updateStatus(seat, minipot, stake, clientStatus, gameStatus);
        if (player->playerGameStatus == poker::Player::kUnseen) return;
        playerArray.push_back(player);
        names_[id] = name;
    }
    player->updateStatus(seat, minipot, stake, clientStatus, gameStatus);
    if (!me_ || me_->playerID != id) return;
    me_->updateStatus(seat, minipot, stake, clientStatus, gameStatus);
    fBoughtIn_ = true;
}

void PokerGameCore::playerLeftReceived(int id, int) {
    std::erase_if(playerArray, [&](const auto& player) { return player->playerID == id; });
}

void PokerGameCore::roundDataReceived(int dealer, int round) {
    dealerSeat = dealer;
    currentRound = round;
}

void PokerGameCore::startCountdown(int timeout) {
    constexpr int kOnTheWay = 2;  // seconds that the server's answer may take
    timeout_ = timeout - kOnTheWay;
    ticks_ = 0;
    countdown_(0, 1);
    if (timeout_ != 0) timer_->start();
}

void PokerGameCore::turnDataReceived(int seat, int pot, int timeout) {
    currentSeat = seat;
    totalPot = pot;
    ZantaliaPokerGameUI::pctTimeoutScale = 0.5;
    if (seat != playerSeat()) startCountdown(timeout);
}

void PokerGameCore::validTurnsDataReceived(int timeout, int call, int minRaise, int maxRaise, int step, int allin) {
    callAmount = call;
    minRaiseAmount = minRaise;
    maxRaiseAmount = maxRaise;
    incrementAmount = step;
    allInAmount = allin;
    ZantaliaPokerGameUI::pctTimeoutScale = 0.5;
    startCountdown(timeout);
    if (timeout_ != 0 && call >= allin) ZantaliaPokerGameUI::pctTimeoutScale = 2;
}

void PokerGameCore::onTick() {
    const int total = timeout_ * ticksPerSecond_;
    if (++ticks_ < total) return countdown_(ticks_, total);
    countdown_(1, 1);
    resetTimeout();
}

void PokerGameCore::resetTimeout() {
    timer_->stop();
    ticks_ = 0;
}

void PokerGameCore::yourCardsReceived(const poker::Cards& cards) {
    if (me_) me_->updateCards(poker::Card::list(cards));
}

void PokerGameCore::clearCards() {
    if (me_) me_->updateCards({});
}

void PokerGameCore::showdownReceived(int id, int rank, const poker::Cards& cards, const poker::Cards& hand,
                                     int numRelevant) {
    showdownArray->push_back({getPlayerByID(id), rank, poker::Card::list(cards), poker::Card::list(hand), numRelevant});
}

void PokerGameCore::resultReceived(int id, int take, int minipot) {
    constexpr int kNoTake = -100000;
    const Ref<poker::Player> player = getPlayerByID(id);
    const int status = player ? player->playerGameStatus : int(poker::Player::kGone);
    resultArray->push_back({id, take, getPlayerNameByID(id), status, minipot});
    int winner = 0;
    winningTakeAmount = kNoTake;
    for (const PokerResult& result : *resultArray) {
        if (result.playerTake <= winningTakeAmount) continue;
        winningTakeAmount = result.playerTake;
        winner = result.playerID;
    }
    winningPlayer = getPlayerByID(winner);
    resetTimeout();
}

void PokerGameCore::clearHand() {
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
    const auto found = std::find_if(resultArray->rbegin(), resultArray->rend(),
                                    [&](const PokerResult& result) { return result.playerID == id; });
    return found == resultArray->rend() ? 0 : found->playerTake;
}

std::string PokerGameCore::getPlayerNameByID(int id) const {
    const auto found = names_.find(id);
    return found == names_.end() ? "" : found->second;
}

}  // namespace zantalia
