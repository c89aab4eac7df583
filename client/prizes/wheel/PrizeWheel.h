#pragma once
#include "client/core/time/Delayer.h"
#include "client/prizes/IPrizeMechanism.h"
#include "client/prizes/wheel/PrizeDisplay.h"
#include "client/prizes/wheel/Wheel.h"

namespace zantalia {

class PopUpMessage;
class PrizeWheelError;
class PrizeWheelMessageHandler;
class SpriteButtonText;

// Cards on a ring. A token turns it; the server says which card is won, and the ring stops there.
class PrizeWheel : public IPrizeMechanism {
public:
    PrizeWheel();
    ~PrizeWheel() override;

    // --- for the prize centre ---
    bool initialize(const Ref<runtime::Sprite>& parent) override;
    void attachMessageHandler(PrizeMessageHandler& handler) override;
    void destroy() override;
    void setVisible(bool) override {}  // its frame is hidden
    void enableSound(bool fOn) override;
    void setTokenCount(int tokens) override;
    void onUpsellShown(runtime::DisplayObject& dialog) override;
    bool awaitsPrize() const override { return fAsked_; }
    bool isReady() const override { return fCards_ && !fAsked_; }
    bool isTurning() const override { return fSpinning_; }

    // --- for its message handler ---
    void showCards(const std::vector<WheelCard>& cards);
    void setResult(const Spin& spin);
    void spinWheel(int delay = 0, int duration = 0, int laps = 0);
    void spinInvalid(const PrizeWheelError& error);

    void createUI();
    void setNumSpins(int count);
    Prize* getPrize(int card) const { return wheel_->getPrize(card); }
    int getPrizePosition() const { return wheel_->getPrizePosition(); }
    Ref<Item> getPrizeItemFromPosition(int card) const { return getPrize(card)->getItem(); }
    bool isSpinning() const { return wheel_->isSpinning(); }
    int getNumberPrizes() const { return wheel_->getNumberPrizes(); }
    void stopSpin() { wheel_->stopSpin(); }

private:
    Ref<runtime::Sprite> makeArrow() const;
    void onShown();
    void showSpinButton();
    void onSpinClick(runtime::MouseEvent& event);
    void spin();
    void setTurning(bool fTurning);
    void stopWaiting();
    void giveUp();
    void onFrame();
    void onSpinComplete();
    void revealLeft();
    void revealRight();
    void revealed();
    void showNoTokensLeft();
    void after(double delay, void (PrizeWheel::*step)());
    void showStartMessage();
    void showNoTokens();
    void showReady();  // the button, or that there are no tokens
    void stopFollowingFrames();

    Ref<Wheel> wheel_;
    Ref<SpriteButtonText> spinButton_;
    Ref<PrizeDisplay> display_;
    Ref<runtime::Sprite> parent_, burst_, message_, arrow_;
    Ref<LocaleTextField> instructions_;
    Ref<TweenHelper> bouncer_;
    Ref<ScaleHelper> growing_;
    Ref<PopUpMessage> refusal_;  // why it didn't turn: until it is read nothing else shows
    Ref<PrizeWheelMessageHandler> handler_;
    Ref<Ksound> prizeSound_;
    Ref<Cancellable> step_;  // of the reveal, or the end of his patience before
    std::string pathOffset_;
    const int userID_;
    int spinsLeft_ = 0, spinCount_ = 0, tokens_ = 0;
    bool fSpinning_ = false, fShowStart_ = true, fMissed_ = false, fKeepSpinning_ = false, fShowUpsell_ = false,
         fFrames_ = false;
    bool fAsked_ = false;  // for the result of a spin
    bool fCards_ = false;  // have come
};

}  // namespace zantalia
