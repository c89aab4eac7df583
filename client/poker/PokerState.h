#pragma once
#include "client/poker/PokerGameCore.h"

namespace zantalia {

class ZantaliaPokerGameUI;

// A snapshot of the table after one batch of messages. The screen plays them one after another, in its own time.
class PokerState : public runtime::Shared {
public:
    using Actions = std::vector<PokerStatus>;
    void setup(const PokerGameCore& pokerGame, bool fMoneySpent, bool fNewRound, Actions actions, bool fHasTurn,
               ZantaliaPokerGameUI* screen, bool fOutOfChips);
    bool hasOnlyBlinds() const;  // as a hand begins; whoever comes to it later may see what has been paid since

    int currentRound = -1;
    std::vector<poker::Card> communityCards, lastCommunityCards, yourCards;
    Ref<poker::Player> winningPlayer;
    int minRaiseAmount = -1, maxRaiseAmount = -1, callAmount = -1, allInAmount = -1;
    int playerID = -1, playerSeat = -1, playerMinipot = -1, playerStatus = -1;
    std::string playerName, playerNameDisplay;
    int currentSeat = -1, currentSeatShifted = -1, dealerSeat = -1;
    std::vector<Ref<poker::Player>> playerArray;  // the model's own: late snapshots show what they have now
    int totalPot = 0, tableSmallBlind = 0, tableDefaultBuyin = 0;
    PokerGameCore::Results resultArray;
    PokerGameCore::Showdowns showdownArray;
    Actions playerStatusArray;
    bool containsTurnMessage = false, moneySpent = false, newRound = false, outOfChips = false;
    bool bAutoPlayed = false;

private:
    void capRaise(ZantaliaPokerGameUI* screen);
};

}  // namespace zantalia
