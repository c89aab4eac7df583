#pragma once
#include "client/core/tweening/NumberTweened.h"
#include "client/slots/BonusGame.h"
#include "client/slots/SlotMachine.h"
#include "client/slots/SlotTheme.h"
#include "client/slots/reels/SpriteReels.h"
#include "client/ui/SpriteButton.h"
#include "client/world/RoomSound.h"

namespace zantalia {

class DialogPayTable;
class SlotMachineSpinOverlay;
class SpriteTournamentsEnding;

// A machine with reels. The server has decided a play as a whole; this shows it, spin by spin, with the free spins and
// bonus games that it brought, and pays at the end. ThemedMachineSpin.cpp has that way.
class ThemedMachine : public SlotMachine {
public:
    explicit ThemedMachine(const SlotTheme& theme);
    ~ThemedMachine() override;
    const SlotTheme& theme() const { return theme_; }

    void updateSlotMachineFromMessage(const SlotMachineDetails& details, int betRange) override;
    void setTournamentUI(bool fTournament) override;
    void setChipCount(double chips, bool animate = true) override;
    void setUIEnabled(bool fEnabled) override;
    bool hasDetails() const override { return fDetails_; }
    runtime::Point getChipCounter() const override { return place("coins").center(); }
    void showAmounts(bool fShows) override { reels_->showAmounts(fShows); }

    void onPressSpin() override { pressSpin(false); }
    void onPowerUp(const SlotPowerUp& result) override;
    void stopReels() override;
    bool hasAutoSpinsLeft() const override { return autoSpinsLeft_ > 0; }
    int getBet() const override { return betOptions_[iBet_]; }
    int getPaylines() const override;

    void showPaytable() override;
    void playBackgroundMusic() override;
    void prepareForUnload(const Callback<void()>& onReady) override;

protected:
    // --- what a machine adds while it is made ---
    runtime::Rect place(const char* name) const;  // a hidden box of its drawing
    Ref<SpriteButton> addButton(const char* art, const char* where, const Callback<void()>& pressed);
    static void label(const Ref<SpriteButton>& button, const Ref<DisplayObject>& text);
    Ref<RoomSound> sound(const std::string& url, double volume = 1);  // "" gives none
    void pressSpin(bool fForJackpot);
    void pressStop();
    void pressMaxBet();
    void onConfirmTokenBuy();
    DisplayObject* background() const { return background_.get(); }

    // --- what it does in its own way ---
    void updateUI() override = 0;
    virtual void playWinSound(double winnings) = 0;  // the reels stand
    virtual void onChipAnimationComplete(double /*winnings*/) {}
    virtual void stopAllAnimation();
    virtual void setRetentionBonus(int /*count*/) {}
    void animateNextResult(bool fSpedUp) override;

    Ref<SpriteButton> btnSpin_, btnJSpin_, btnBuy_;
    Ref<LocaleTextField> tokensLeft_;
    std::vector<Ref<RoomSound>> sndWin_;
    Ref<SlotMachineSpinOverlay> spinOverlay_;
    Ref<BonusGame> bonusgame_, lotteryBonusGame_;
    int maxPayoutLength_ = 0;  // of the last result

private:
    Ref<LocaleTextField> addFigure(const char* where, double size);
    void show(const Ref<LocaleTextField>& figure, const std::string& text) const;
    void buildReels();
    void buildFigures();
    void setBetRanges(const std::vector<std::vector<int>>& ranges, int betRange);
    void setMaxBet();
    void changeBet(int by);
    void verifyChipsAndPaylines();
    void showBet();
    void toastJackpot(double winnings) const;
    void popUpBuyJackpotTokenUpsell();

    // --- a spin ---
    void after(double dtick, const Callback<void()>& next) { next_ = Delayer::call(dtick, next); }
    void startAutoSpins();
    void setAutoSpins(int left);
    void goOnSpinning(bool fBigWin);
    void animateOnSpin(bool fForJackpot, bool fQueued);
    void onReelLockin();
    void onReelsStop();
    void showGathered(bool animateOut);
    void countWon();
    void spinNextResult();
    void completeSpins();
    void popUpPurseEmpty();
    void spinAgain(bool fBigWin);
    void showSpinsLeft();
    void showGame(const Ref<BonusGame>& game, const SlotPowerUp& result);
    void onBonusGameOver(bool fLottery);

    const SlotTheme& theme_;
    Ref<DisplayObject> background_;
    Ref<SpriteReels> reels_;
    Ref<SpriteButton> btnBetAdd_, btnBetSub_, btnStop_;
    Ref<LocaleTextField> tfChips_, tfChipsWon_, tfPaylines_, tfBetPerLine_, tfBet_;
    Ref<NumberTweened> chips_, won_;
    Ref<DialogPayTable> dlgPayTable_;
    Ref<SpriteTournamentsEnding> tournamentEnding_;
    Ref<RoomSound> sndSpin_, sndSpinning_, sndAmbient_, sndLockIn_, sndChangeBet_, sndRBMeter_, sndRBEarned_;
    std::vector<Ref<RoomSound>> sndBonus_, sounds_;
    Ref<Cancellable> next_;

    std::vector<int> betOptions_{5, 10, 25, 50, 75, 100};  // until the server names others
    std::size_t iBet_ = 0;
    bool fDetails_ = false;
    DataPayout payoutCurrentSpin_;
    SlotPowerUp bonus_;  // that is shown
    double chipsWon_ = 0;
    int retentionBonus_ = 0, autoSpinsLeft_ = 0;
    std::size_t scatterNumber_ = 0;
    bool fJackpot_ = false;
    bool fCharmWasSpent_ = false;
};

}  // namespace zantalia
