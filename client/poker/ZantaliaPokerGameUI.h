#pragma once
#include <bitset>

#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/poker/PokerRaise.h"
#include "client/poker/PokerRoomData.h"
#include "client/poker/PokerState.h"
#include "client/poker/SimpleButtonMimic.h"
#include "client/poker/ThrowObject.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class PokerGameMenu;
class ZantaliaPokerCore;

// All that one sees of a card table. It plays the table's snapshots one after another, and lets the player act when one
// gives him the turn. Its files: PokerScreenBuild, -Playback, -Animations, -Buttons, -Buyin, -Raise.
class ZantaliaPokerGameUI : public runtime::Sprite {
public:
    using Clip = runtime::Clip;
    using TextField = runtime::TextField;
    static constexpr int kSeats = PokerRoomData::SEATS, kTableCards = 5;
    static inline double pctTimeoutScale = 0.5;  // the player's own clock is shown so much shorter

    void setup(ZantaliaPokerCore& controller);
    // Whether the player sits at a table where one brings at least so much.
    static bool sitsFor(int buyin);

    // --- snapshots ---
    void updateGraphics(const PokerGameCore& game, bool fMoneySpent, bool fNewRound, const PokerState::Actions& actions,
                        bool fHasTurn, bool fOutOfChips);
    void setTotalPotText(int pot);
    void torchComplete();
    // Where a seat of the table is shown, the player's own first; -1 while he has none.
    int positionOf(int seat) const;
    bool seatArrayReady = false, fInShowdown = false;

    // --- the clock of a turn ---
    void timeoutUpdate(double part);
    void timeoutExpired();
    double displayedTimeoutPercent(double part);
    void showTimeoutWindow();
    void closeTimeoutWindow();

    // --- coming, buying chips, going ---
    void showBuyin();
    void showOutOfChips();
    void showCantBuyinWindow();
    void showCashOut();
    void showRebuy();
    void closeDialogs();
    void stopRebuyinTimer();
    void stageReady();
    int getChipBuyinCount() const { return chipBuyin_; }
    int getChipCountRebuy() const { return chipRebuy_; }
    int getFullRebuyChipCount() const;

    void clickCall();
    void addActivity(const std::string& line) { log("txtLog", line); }
    void addMessaging(const std::string& line) { log("txtMessages", line); }

private:
    struct Seat {
        Ref<Clip> clip;
        Ref<LocaleTextField> name, rank, status, raise;
        Ref<Clip> cards[2];
        Ref<Clip> chips[3];  // fly from the pot to a winner
        std::vector<Ref<ThrowObject>> throws;
        int playerID = 0;  // who is shown there
    };
    struct Label {
        const char* font;
        double size;
        std::uint32_t color;
        runtime::TextAlign align = runtime::TextAlign::Center;
    };
    enum class Stage { Idle = -1, ShowText, ThrowMoney, ShowCards, MoveTorch };
    enum class Buttons { Unset, Enabled, Disabled, Animating };
    static constexpr const char* kManual = "buttonManual";

    // --- building ---
    static Ref<LocaleTextField> addLabel(runtime::Container& parent, const runtime::Rect& box, const FString& text,
                                         const Label& look);
    static Ref<LocaleTextField> addLabelAt(runtime::Container& parent, const char* place, const FString& text,
                                           const Label& look);
    static TextField* textOf(runtime::Container& parent, const char* name);
    static void setNumber(runtime::Container& parent, const char* name, int value);
    static Ref<Clip> partOf(runtime::Container& parent, const std::string& name);
    void buildSeats();
    void buildTable();
    void buildActionPanel();
    void buildAutoPlay();
    void buildPopups();
    void buildHelp();
    void localizeHelpScreen();
    Ref<Clip> makeChips();
    runtime::Point placeOf(const std::string& name) const;  // in the table's drawing
    static void initCard(Clip& card);
    static void showMyCard(Clip* card, const poker::Card& face);

    // --- playback ---
    PokerState* current() const;
    const PokerState* previous() const;
    void checkForNextPokerState();
    void executeNextPokerState();
    void showHand(PokerState& state);
    void showTableCards(const PokerState& state);
    void showSeats(PokerState& state);
    void showPlayer(PokerState& state, int position, const poker::Player& player);
    void showMyTurn(PokerState& state);
    bool playByItself(PokerState& state);
    void doNextState();
    void findNextState();
    void showResult(PokerState& state);
    void showResultOf(PokerState& state, const PokerResult& result, bool& fHighlighted);
    void highlightHand(const PokerState& state, Seat& seat, const Showdown& shown);

    // --- animations ---
    void showText();
    void showChipAnimation(int position);
    void showCardAnimation();
    void showNextCard();
    void cardFlipped(int index);
    void cardFinished(int index);
    void addPlayerStatus(int position, const PokerStatus& action);
    void addInstantStatus(int raise, int fold, int call, int allin);
    bool labelAction(int position, const PokerStatus& action);
    void setDealerIcon(int seat);
    void stopWin();
    void tween(const Ref<DisplayObject>& target, const char* property, double to, double duration,
               EasingFunction easing = nullptr, runtime::Callback<void()> onEnd = nullptr) const;

    // --- action buttons ---
    void setUIState(Buttons state, bool fContinue);
    void fadeInUI();
    void fadeOutUI();
    bool mayPress() const;
    void press();
    void clickFold();
    void clickRaise();
    void clickRaiseButton();
    void closeRaise(double duration);
    void pressEnded();
    void setAnimationButtonState(const std::string& button, const std::string& look, bool fForce = true);
    void setAutoPlay(const std::string& choice);
    std::string getAutoPlaySelected() const;
    void showAutoPilot(bool fShow);
    bool bigCall(const PokerState& state) const;

    // --- raise dialog ---
    void createRaiseDialog();
    void chooseRaise(int value);
    void typeRaise();
    void dragPeg();
    void dropPeg();
    bool isKeyDown(int code) const { return keys_[std::size_t(code & 255)]; }

    // --- buying in ---
    using Amounts = std::vector<int>;
    Amounts getBuyinOptions(bool fRebuy = false) const;
    int getMinBuyin() const;
    Ref<runtime::Sprite> amountButtons(const Amounts& amounts, const runtime::Callback<void(int)>& onChoose);
    void openBuyin();
    void chooseBuyin(int amount);
    bool mayStay() const;
    void goOnAfterHand();
    void clickRebuyin();
    void showRebuyDialog(bool fOutOfChips);
    void chooseRebuy(int amount, bool fOutOfChips);
    void showNoCoins(bool fMayRebuy);
    void showEmptyPurse();
    void showBelowCards(DialogMessageBox& dialog, bool fCanWait = false);
    void enableRebuyButton();
    void disableRebuyButton();
    void checkRebuyinFlash(const PokerState& state);
    void blinkRebuyWarning();
    void openLobby(bool fShowMenu);
    void closeLobby();
    void onChooseRoom() { openLobby(true); }
    void cashoutClick();
    void countCashout();
    void toggleHelp();
    void log(const char* field, const std::string& line);
    void clickLog(const std::string& tab);
    void debugToggle();

    static inline runtime::Weak<ZantaliaPokerGameUI> s_current;
    ZantaliaPokerCore* controller_ = nullptr;  // holds this screen
    Ref<runtime::Sprite> main_;
    std::vector<Seat> seats_;
    Ref<Clip> table_, actions_, autoPlay_, help_, poor_, leave_, checkout_, debug_, chip_, callChip_;
    std::vector<Ref<Clip>> banners_;
    Ref<LocaleTextField> turnText_, rebuyText_, dealerTip_, rebuyNext_;
    Ref<SpriteButtonText> rebuy_, chooseRoom_;
    std::vector<Ref<SimpleButtonMimic>> mimics_;
    Ref<ThrowObject> throw_;

    std::vector<Ref<PokerState>> queue_;
    int currentState_ = -1;
    bool fPlaying_ = false;    // a snapshot, or the player's own press
    bool fPressHeld_ = false;  // that press waits for the buttons to go
    Ref<runtime::Timer> resultHold_, rebuyTimer_;
    int tableCards_ = 0;
    double cardsTop_ = 0;  // of the cards on the table
    bool fCardsRevealed_ = false, fResultShown_ = false;
    Stage stage_ = Stage::Idle;
    std::vector<int> shiftedSeats_;
    bool fTorchDone_ = false, fButtonsDone_ = false;
    std::vector<int> cardsToShow_;
    int moneyPosition_ = 0;  // from where the chips fly
    int dealerPosition_ = -2;
    runtime::Point dealerHome_;

    Buttons buttons_ = Buttons::Unset;
    bool fButtonsComing_ = false, fAutoPlayAllowed_ = false, fRaiseClicked_ = false;
    double startingPercent_ = -1;

    Ref<Clip> raise_;
    Ref<DisplayObject> peg_;
    Ref<LocaleTextField> raiseField_;
    std::vector<Ref<ButtonBet>> steps_;
    int raiseAmount_ = 0, raiseMin_ = 0, raiseMax_ = 0;
    std::bitset<256> keys_;

    int chipBuyin_ = -1, chipRebuy_ = -1;
    int blinks_ = 0;
    bool fWarned_ = false;
    Ref<DialogMessageBox> buyinDialog_, timeoutDialog_;
    runtime::Weak<PokerGameMenu> lobby_;
};

}  // namespace zantalia
