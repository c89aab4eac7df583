#pragma once
#include <deque>

#include "client/core/localization/LString.h"
#include "client/slots/SlotMessages.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

class BonusGame;

// What a machine asks of the room that it stands in, which holds the money and talks to the server.
class ISlotHost {
public:
    virtual ~ISlotHost() = default;

    // --- coins, the chips of who may not gamble, or the credits of a tournament ---
    static bool usesCoins() { return fUseCoins_; }  // and no chips: it changes between two plays only
    virtual bool isTournament() const = 0;
    virtual double credits() const = 0;
    virtual bool canAffordBet(double totalBet) const = 0;
    [[nodiscard]] virtual bool canSend() const { return true; }  // false: the player has been told
    virtual double getProgressive() const = 0;
    virtual bool isTimeToOfferTokens() = 0;

    // --- to the server ---
    virtual void playSlotMachine(int paylines, int betPerPayline, bool progressive) = 0;
    void playBonusGame() { powerUp(SlotPowerUp::kBonusGame); }
    void activateLottery() { powerUp(SlotPowerUp::kLottery); }
    void completeBonusGame() { powerUp(SlotPowerUp::kKeep); }
    void doubleOrNothing() { powerUp(SlotPowerUp::kDoubleOrNothing); }
    virtual void buyJackpotTokens(int tokens, int costGems) = 0;

    // --- on the screen ---
    virtual void popUpWinnings(double winnings, bool animateOut) = 0;
    virtual void hideWinnings() = 0;
    // Shows what a play has won, and pays it.
    virtual void animateChipsWon(double winnings, bool fJackpot) = 0;
    // What a game of others has shown itself. Coins the server pays.
    virtual void payChips(double winnings) = 0;
    virtual void showBonusGame(const Ref<BonusGame>& game) = 0;  // in the machine's place
    virtual void popUpNoCoins() = 0;
    virtual void popUpTourneyEntryComplete() = 0;
    virtual void onSpinsComplete() = 0;  // the purse shows again what the player has

protected:
    virtual void powerUp(SlotPowerUp::Action action) = 0;
    static inline bool fUseCoins_ = true;
};

// What the room asks of a machine: one of ours, with reels, or a game of others.
class SlotMachine : public runtime::Sprite {
public:
    static constexpr double GAME_WIDTH = 642, GAME_HEIGHT = 482;  // a machine's place on the cabinet

    explicit SlotMachine(int gameID) : gameID_(gameID) {}

    int getGameID() const { return gameID_; }
    virtual bool isMultislot() const { return false; }
    virtual void setParentFrame(ISlotHost& frame) { frame_ = &frame; }

    virtual void updateSlotMachineFromMessage(const SlotMachineDetails& details, int betRange) = 0;
    virtual bool hasDetails() const { return true; }  // the server has told them
    virtual void setTournamentUI(bool /*fTournament*/) {}
    virtual void setChipCount(double chips, bool animate = true) = 0;
    virtual void setUIEnabled(bool /*fEnabled*/) {}
    virtual runtime::Point getChipCounter() const { return {}; }
    virtual void showAmounts(bool /*fShows*/) {}  // what each line has won; not behind a big sum

    virtual void onPressSpin() = 0;
    bool isSpinning() const { return fIsSpinning_; }
    void completeReelSpin(const SlotMachinePlay& play);
    virtual void onPowerUp(const SlotPowerUp& result) = 0;
    // No answer came, or none with a result.
    virtual void stopReels() = 0;
    virtual bool hasAutoSpinsLeft() const { return false; }
    int getSpinsLeft() const { return int(spinResults_.size()); }

    virtual int getBet() const = 0;
    virtual int getPaylines() const = 0;
    double getTotalBet() const { return double(getBet()) * getPaylines(); }
    double getBigWin() const { return getTotalBet() * SlotMachinePlay::kBigWin; }

    int getJackpotTokens() const { return jackpotTokens_; }
    void setJackpotTokens(int tokens) {
        jackpotTokens_ = std::max(0, tokens);
        updateUI();
    }

    virtual void showPaytable() {}
    virtual void playBackgroundMusic() {}
    // Calls once the machine may go.
    virtual void prepareForUnload(const Callback<void()>& onReady) = 0;

protected:
    static FString moneyName(bool fTournament);
    void setGameID(int gameID) { gameID_ = gameID; }
    virtual void updateUI() {}  // the number of tokens changed
    // Shows the first of the results that wait.
    virtual void animateNextResult(bool fSpedUp) = 0;
    DataSpinResult takeResult();
    ISlotHost& frame() const { return *frame_; }
    bool takesTokens() const { return !frame_ || !frame_->isTournament(); }  // else there is no jackpot

    std::deque<DataSpinResult> spinResults_;
    bool fIsSpinning_ = false;

private:
    int gameID_;
    ISlotHost* frame_ = nullptr;
    int jackpotTokens_ = 0;
};

}  // namespace zantalia
