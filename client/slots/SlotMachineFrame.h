#pragma once
#include "client/core/tweening/NumberTweened.h"
#include "client/core/web/SystemLink.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/slots/BigMoney.h"
#include "client/slots/DataSlotMachine.h"
#include "client/slots/JackpotAnimation.h"
#include "client/slots/JackpotPhoto.h"
#include "client/slots/SlotMachine.h"
#include "client/slots/SlotTester.h"
#include "client/ui/ProgressBar.h"
#include "client/ui/SpriteButton.h"
#include "client/world/RoomSound.h"

namespace zantalia {

class MultislotMachine;
class SpriteCombobox;
struct SavePhotosReply;
class Tourney;

// The cabinet of the Comet Palace: one machine at a time, the pot above it, and the way between the player's purse, the
// machine and the server. SlotMachineFrameMoney.cpp has what it does with money.
class SlotMachineFrame : public RoomAddOn, public ISlotHost {
public:
    SlotMachineFrame();
    ~SlotMachineFrame() override;

    // None: it is played elsewhere.
    static const DataSlotMachine* machineOf(const Tourney& tourney);
    // The player stands at another machine and has tokens there.
    static bool losesTokensAt(const DataSlotMachine* machine);

protected:
    void onStart() override;
    void onReveal() override;
    void onMyEntry() override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    // --- machines ---
    void buildList();
    void selectListed(const DataSlotMachine& wanted);
    void onListChanged();
    void change(const DataSlotMachine& wanted);
    void load(const DataSlotMachine& wanted);
    void onSlotMachineLoaded(const Ref<SlotMachine>& machine);
    void onMissing();
    void getSlotMachineDetails();
    void lookAnew();
    void enableList(bool fEnabled);
    void popUpWelcome();

    // --- what comes in ---
    void onDetails(const SlotMachineDetails& details);
    void onPlay(const SlotMachinePlay& play);
    void onPowerUp(const SlotPowerUp& result);
    void onPhotoSaved(const SavePhotosReply& reply);
    bool doLink(const std::string& link, const SystemLink::Parameter& parameter);
    void onKey(runtime::KeyboardEvent& event);
    void onBackground();
    void await();
    void stopWaiting();
    void noAnswer();
    void refused(Kserror why);
    void stopFor(const char* why);

    // --- for the machine ---
    bool isTournament() const override;
    double credits() const override;
    bool canAffordBet(double totalBet) const override;
    bool canSend() const override { return world().canSend(); }
    double getProgressive() const override { return progressive_->value(); }
    bool isTimeToOfferTokens() override;
    void playSlotMachine(int paylines, int betPerPayline, bool progressive) override;
    void powerUp(SlotPowerUp::Action action) override;
    void buyJackpotTokens(int tokens, int costGems) override;
    void popUpWinnings(double winnings, bool animateOut) override;
    void hideWinnings() override;
    void animateChipsWon(double winnings, bool fJackpot) override;
    void payChips(double winnings) override;
    void showBonusGame(const Ref<BonusGame>& game) override;
    void popUpNoCoins() override;
    void popUpTourneyEntryComplete() override;
    void onSpinsComplete() override;

    void setProgressive(double value, bool fAnimate = true);
    void checkPurse();
    void showCredits();
    void updateChipCount(double delta, bool animate = true);
    void flyOut();
    void showBigWin(double winnings);
    void endJackpotShow();
    void askForReview();
    void sendJackpotChat(double winnings);
    void showBenefit(const JackpotBenefit& benefit);
    bool shouldShowPhotoSave(double winnings) const;
    void takeSnapshot(double winnings);

    static inline runtime::Weak<SlotMachineFrame> s_current;

    Ref<DisplayObject> cabinet_;
    Ref<SpriteCombobox> list_;
    Ref<SpriteButton> help_;
    Ref<LocaleTextField> pot_;
    Ref<NumberTweened> progressive_, credits_, score_;  // the last two are of a tournament
    Ref<LoaderProgressBar> bar_;
    Ref<SlotTester> tester_;

    const DataSlotMachine* selected_ = nullptr;
    Ref<SlotMachine> machine_;
    Ref<MultislotMachine> multislot_;
    int betRange_ = 1;
    Ref<Tourney> waiting_;  // a tournament, while he looks at another machine
    Ref<Cancellable> patience_;
    SystemLink::Handler linkHandler_;
    runtime::Listener keys_, coinsChanged_;

    double chips_ = 0;            // of who may not play for coins
    double staked_ = 0;           // of these, in a spin without an answer yet
    double purseThen_ = 0;        // when the machine's bets came
    int plays_ = 0, offers_ = 0;  // of this visit
    Ref<BigMoney> winnings_;
    Ref<Cancellable> flying_;
    Ref<JackpotAnimation> jackpotAnimation_;
    Ref<JackpotPhoto> photo_;
    Ref<SpriteButtonText> save_;
    SlotMachinePlay lastPlay_;
    Ref<RoomSound> payout_, jackpot_;
    bool fRevealed_ = false, fEntered_ = false, fSelecting_ = false, fWelcomed_ = false, fLooksAnew_ = false,
         fAsksForReview_ = false;
};

}  // namespace zantalia
