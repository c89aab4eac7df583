/*
 * Freezes the core game's values in a snapshot that the screen can play later, then lowers the
 * raise limits to what the opponents can match. setup copies first and calls capRaise last, since
 * the cap works on the copied seat, players and amounts. hasOnlyBlinds reads players that are
 * shared with the game, so its answer can change after setup.
 */
#include "client/poker/PokerState.h"

#include "client/poker/ZantaliaPokerGameUI.h"

namespace zantalia {

static void logState(ZantaliaPokerGameUI* screen, const std::string& line) {
    if (screen) screen->addActivity(line);
}

void PokerState::setup(const PokerGameCore& game, bool fMoneySpent, bool fNewRound, Actions actions, bool fHasTurn,
                       ZantaliaPokerGameUI* screen, bool fOutOfChips) {
    currentRound = game.currentRound;
    communityCards = lastCommunityCards = game.communityCards;
    yourCards = game.yourCards();
    winningPlayer = game.winningPlayer;
    minRaiseAmount = game.minRaiseAmount;
    maxRaiseAmount = game.maxRaiseAmount;
    callAmount = game.callAmount;
    allInAmount = game.allInAmount;
    playerID = game.playerID();
    playerSeat = game.playerSeat();
    playerMinipot = game.playerMinipot();
    playerStatus = game.playerStatus();
    playerName = game.playerName();
    playerNameDisplay = game.playerNameDisplay();
    currentSeat = game.currentSeat;
    dealerSeat = game.dealerSeat;
    playerArray = game.playerArray;
    totalPot = game.totalPot;
    tableSmallBlind = game.currentTable.smallBlind;
    tableDefaultBuyin = game.currentTable.defaultBuyin;
    resultArray = game.resultArray;
    showdownArray = game.showdownArray;
    playerStatusArray = std::move(actions);
    containsTurnMessage = fHasTurn;
    moneySpent = fMoneySpent;
    newRound = fNewRound;
    outOfChips = fOutOfChips;
    bAutoPlayed = false;
    logState(screen, "State specs:  minRaise: " + std::to_string(minRaiseAmount) +
                         " maxRaise: " + std::to_string(maxRaiseAmount) + " allIn: " + std::to_string(allInAmount) +
                         " call: " + std::to_string(callAmount));
    capRaise(screen);
}

bool PokerState::hasOnlyBlinds() const {
    if (!newRound || currentRound != 0) return false;
    int paid = 0;
    for (const auto& player : playerArray) paid += player->playerMinipot;
    // Blinds of 5 and 10 make 15, which is 3 * 5 and still passes; one more call of 10 makes 25
    // and fails.
    return paid <= 3 * tableSmallBlind;
}

// Whoever has most can't bet more than the next one has. An equal stake can match everything.
void PokerState::capRaise(ZantaliaPokerGameUI* screen) {
    const poker::Player* inTurn = nullptr;
    for (const auto& player : playerArray) {
        if (player->playerSeat == currentSeat) inTurn = player.get();
    }
    if (!inTurn) return;
    // -1 stands for no opponent left in the hand; the limits then stay as they are.
    int otherMax = -1;
    for (const auto& player : playerArray) {
        const int status = player->playerGameStatus;
        if (player->playerID == inTurn->playerID || status == poker::Player::kFolded ||
            status == poker::Player::kGone) {
            continue;
        }
        if (player->playerStake >= inTurn->playerStake) return;
        otherMax = std::max(otherMax, player->playerStake);
    }
    logState(screen, inTurn->playerName + " has top stake! otherMax: " + std::to_string(otherMax));
    if (otherMax == -1 || maxRaiseAmount <= minRaiseAmount) return;
    if (otherMax - inTurn->playerMinipot - callAmount >= maxRaiseAmount) return;
    // Stakes include what is already in the pot, so the minipot comes off first. With otherMax
    // 500, a minipot of 20, a call of 30 and a maximum raise of 900, all-in becomes 480 and the
    // raise 450.
    allInAmount = otherMax - inTurn->playerMinipot;
    maxRaiseAmount = allInAmount - callAmount;
    // A short opponent could push the cap below the minimum: with otherMax 60 in the same case the
    // raise would be 10, so a minimum of 20 takes its place.
    if (maxRaiseAmount < minRaiseAmount) maxRaiseAmount = allInAmount = minRaiseAmount;
    logState(
        screen, "STAKE ADJUST! allin: " + std::to_string(allInAmount) + " maxRaise: " + std::to_string(maxRaiseAmount));
}

}  // namespace zantalia
