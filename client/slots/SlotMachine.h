#pragma once
#include <deque>

#include "client/core/tweening/NumberTweened.h"
#include "client/slots/SlotMessages.h"
#include "client/slots/SpriteReels.h"
#include "client/slots/bonus/BonusGame.h"
#include "client/ui/SpriteButton.h"
#include "client/world/RoomSound.h"

namespace zantalia {

class PayTable;

// So many stakes are a big win.
inline constexpr int kBigWin = 10;

// What a machine asks of whoever holds the money and talks to the server.
class ISlotHost {
public:
    virtual ~ISlotHost() = default;
    virtual bool canAffordBet(double total) const = 0;
    virtual double coins() const = 0;
    virtual void play(int paylines, int betPerLine, bool fForJackpot) = 0;
    virtual void askBonus(SlotPowerUp::Action action) = 0;
    virtual void buyTokens() = 0;
    virtual void noCoins() = 0;
    virtual void showWinnings(double winnings, double stake) = 0;  // and puts them into the purse
    virtual void hideWinnings() = 0;
    virtual void spinOver() = 0;
    virtual void wonJackpot(double winnings) = 0;
    virtual bool fSpinsItself() const = 0;
    virtual bool isTournament() const = 0;
    virtual void showBonusGame(const Ref<BonusGame>& game) = 0;
};

// A machine with reels. It shows what the server has decided, spin by spin, and is drawn and dressed by its theme.
class SlotMachine : public runtime::Sprite {
public:
    SlotMachine(const SlotTheme& theme, ISlotHost& host);
    ~SlotMachine() override;

    const SlotTheme& theme() const { return theme_; }
    void setDetails(const SlotMachineDetails& details);
    void completeReelSpin(const SlotMachinePlay& play);
    void onBonusResult(const SlotPowerUp& result);
    // No answer, or a refusal: the reels stop and one may play again.
    void giveUp();
    void setJackpotTokens(int tokens);
    int getJackpotTokens() const { return tokens_; }
    void showPaytable();
    void playBackgroundMusic();
    void prepareForUnload();
    bool isSpinning() const { return fSpinning_; }
    void onPressSpin(bool fForJackpot);
    void showCoins(double coins, double dtick = 0);

private:
    enum { kPearlsNeeded = 20, kPearlsTaken = 10 };

    runtime::Rect place(const char* name) const;
    Ref<SpriteButton> addButton(const char* art, const char* where, const Callback<void()>& pressed);
    Ref<LocaleTextField> addFigure(const char* where, double size);
    void show(const Ref<LocaleTextField>& figure, const std::string& text);
    void showBet();
    void changeBet(int by);
    void fitBet();
    void setUIEnabled(bool fEnabled);
    void updateUI();
    void startReels(bool fForJackpot);
    void nextResult(bool fSpedUp);
    void onReelLockin(int reel);
    void onReelsStop();
    void finish();
    void playWinClip(bool fHuge);
    void showSpinsLeft();
    void showPearls();
    void showFreeSpins();
    void after(double dtick, const Callback<void()>& next);
    void onBonusOver();
    Ref<RoomSound> sound(const std::string& url, double volume = 1) const;
    int bet() const { return bets_.empty() ? 1 : bets_[iBet_]; }
    double stake() const;

    const SlotTheme& theme_;
    ISlotHost& host_;
    Ref<DisplayObject> background_;
    Ref<SpriteReels> reels_;
    Ref<SpriteButton> spin_, jackpotSpin_, buy_, less_, more_, max_;
    Ref<LocaleTextField> coins_, won_, lines_, perLine_, bet_, tokensLeft_;
    Ref<NumberTweened> coinCounter_, wonCounter_;
    Ref<runtime::Sprite> overlay_;
    Ref<LocaleTextField> spinsLeft_, times_;
    Ref<BonusGame> bonusGame_, safe_;
    Ref<PayTable> payTable_;
    Ref<runtime::Clip> winClip_;
    Ref<RoomSound> music_, spinning_, lockIn_, press_;
    std::vector<Ref<RoomSound>> wins_;
    Ref<RoomSound> bigWin_, hugeWin_;  // of the sushi bar's clips
    Ref<Cancellable> next_;

    std::vector<int> bets_;
    std::size_t iBet_ = 0;
    int tokens_ = 0, pearls_ = 0, freeSpins_ = 0;
    bool fSpinning_ = false, fBonusDue_ = false, fDetails_ = false;
    std::deque<DataSpinResult> results_;
    DataSpinResult shown_;
    double winnings_ = 0;
    bool fJackpot_ = false;
};

}  // namespace zantalia
