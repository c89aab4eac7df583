#pragma once
#include "client/core/helpers/SystemLink.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/slots/BigMoney.h"
#include "client/slots/SlotMachine.h"

namespace zantalia {

class SpriteCombobox;

// The cabinet of the Comet Palace: one machine at a time, the pot above it, and the way between the player's purse, the
// machine and the server.
class SlotMachineFrame : public RoomAddOn, public ISlotHost {
public:
    SlotMachineFrame();
    ~SlotMachineFrame() override;

protected:
    void onStart() override;
    void onReveal() override;
    void onMyEntry() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    bool canAffordBet(double total) const override;
    double coins() const override;
    void play(int paylines, int betPerLine, bool fForJackpot) override;
    void askBonus(SlotPowerUp::Action action) override;
    void buyTokens() override;
    void noCoins() override;
    void showWinnings(double winnings, double stake) override;
    void hideWinnings() override;
    void spinOver() override;
    void wonJackpot(double winnings) override;
    bool fSpinsItself() const override;
    bool isTournament() const override { return tourney() != 0; }
    void showBonusGame(const Ref<BonusGame>& game) override;

    void buildList();
    void welcome();
    void onListChanged();
    void load(const SlotTheme& theme);
    void selectListed(const std::string& key);
    void getSlotMachineDetails();
    bool doLink(const std::string& link, const SystemLink::Parameter& parameter);
    void setProgressive(double value, bool fAnimate);
    void onKey(runtime::KeyboardEvent& event);
    void await();
    void noAnswer();
    static std::int64_t tourney();  // that he plays; 0 for none
    void endTourney();
    void endJackpotShow();
    void takePhoto(double winnings);
    void savePhoto(double winnings);
    void showBenefit(const JackpotBenefit& benefit);
    void offerToShare(double winnings);

    Ref<DisplayObject> cabinet_;
    Ref<SpriteCombobox> list_;
    Ref<LocaleTextField> pot_;
    Ref<NumberTweened> progressive_;
    Ref<SlotMachine> machine_;
    Ref<BigMoney> winnings_;
    std::shared_ptr<runtime::Pixels> photo_;
    Ref<SpriteButtonText> save_;
    Ref<runtime::Sprite> jackpotShow_;
    Ref<RoomSound> payout_, jackpot_;
    Ref<Cancellable> patience_;
    SystemLink::Handler linkHandler_;
    runtime::Listener keys_, coinsChanged_;
    double credits_ = 0;                     // of a tournament
    std::optional<JackpotBenefit> benefit_;  // of the last play
    std::int64_t benefitCoins_ = 0;
    double chips_ = 0;  // of who may not play for coins
    bool fUseCoins_ = true;
    int plays_ = 0;
    bool fRevealed_ = false, fHere_ = false, fSelecting_ = false;
};

}  // namespace zantalia
