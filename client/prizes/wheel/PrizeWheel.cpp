#include "client/prizes/wheel/PrizeWheel.h"

#include <cmath>
#include <limits>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/prizes/LevelUpDialog.h"
#include "client/prizes/PrizeDispenser.h"
#include "client/prizes/PrizeMessageHandler.h"
#include "client/prizes/PrizeWheelError.h"
#include "client/prizes/wheel/PrizeWheelMessageHandler.h"
#include "client/protocol/ClientSocket.h"
#include "client/ui/Colors.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/PopUpMessage.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

static constexpr int kDuration = 2500, kLaps = 1, kStartUp = 180;
static constexpr double kMiddle = PrizeDispenser::kFrameWidth / 2.0, kRingX = 88, kRingY = 150;
static constexpr double kButtonY = 280, kWordsX = 175, kWordsY = 320, kArrowY = 240, kBob = 6, kPrizeY = 380;

PrizeWheel::PrizeWheel() : userID_(Interface::getUserID()) {}

PrizeWheel::~PrizeWheel() { stopFollowingFrames(); }

bool PrizeWheel::initialize(const Ref<Sprite>& parent) {
    parent_ = parent;
    pathOffset_ = Interface::getImagePathOffset();
    createUI();
    handler_->requestWheel();
    return true;
}

void PrizeWheel::attachMessageHandler(PrizeMessageHandler& handler) {
    handler_ = make<PrizeWheelMessageHandler>(Ref<ClientSocket>(handler.getSocket()), this, userID_);
    handler.setNextMessageHandler(handler_.get());
}

void PrizeWheel::destroy() {
    stopFollowingFrames();
    if (step_) step_->cancel();
    if (bouncer_) bouncer_->stop(false, true);
    if (wheel_) wheel_->enableSound(false);
    Kmoneylock::PrizeWheel.unlock();
    if (parent_) parent_->removeChildren();
    handler_ = nullptr;
    parent_ = nullptr;
}

void PrizeWheel::createUI() {
    auto background = ArtLibrary::create("PrizeWheel_Background");
    background->setScale(0.8);
    background->setTouchable(false);
    parent_->addChild(background);
    burst_ = parent_->addChild(make<Sprite>());
    burst_->setTouchable(false);
    burst_->setClipRect(Rect{0, 0, PrizeDispenser::kFrameWidth, PrizeDispenser::kFrameHeight});
    wheel_ = make<Wheel>(kCardsOfWheel);
    wheel_->setName("ring");
    wheel_->setPosition(kRingX, kRingY);
    wheel_->listen(Wheel::SPIN_COMPLETE, this, &PrizeWheel::onSpinComplete);
    parent_->addChild(wheel_);

    spinButton_ = make<SpriteButtonText>(
        Kbutton::BlueShell(), LS("prizewheel.spin"), Btncontrol::Function(this, &PrizeWheel::onSpinClick), 80, 34);
    spinButton_->setName("spinWheel");
    spinButton_->setVisible(false);
    spinButton_->setTouchable(false);
    parent_->addChild(spinButton_);
    instructions_ = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = TextHelper::legible(12), .color = Colors::GoldLight},
        LS("prizewheel.instructions", PrizeDispenser::tokens(kTokensForSpin)), PrizeDisplay::kWidth);
    instructions_->setPosition(kWordsX, kWordsY);
    instructions_->setTouchable(false);
    instructions_->setVisible(false);
    parent_->addChild(instructions_);

    arrow_ = makeArrow();
    bouncer_ = make<TweenHelper>(
        arrow_, "y", kArrowY, kArrowY + kBob, std::numeric_limits<int>::max(),
        [](double t, double from, double by, double) {
            constexpr double kPeriod = 800;
            const double turn = std::fmod(std::floor(t), kPeriod) / kPeriod;
            return from + 0.5 * (1 + std::sin(2 * std::numbers::pi * turn)) * by;
        });
    display_ = make<PrizeDisplay>();
    display_->setPosition(kWordsX, kWordsY);
    display_->listen("removed", this, [this] { burst_->removeChildren(); });
    message_ = make<Sprite>();
    message_->setTouchable(false);
    message_->setPosition(kWordsX, kWordsY);
    message_->setClipRect(Rect{0, 0, PrizeDisplay::kWidth, PrizeDisplay::kHeight});

    if (parent_->stage()) onShown();
    parent_->listen("addedToStage", this, [this](Event& event) {
        if (event.target() == parent_.get()) onShown();
    });
    showReady();
}

Ref<Sprite> PrizeWheel::makeArrow() const {
    constexpr double kWidth = 26, kHeight = 15;
    auto arrow = make<Sprite>();
    Graphics& g = arrow->graphics();
    g.beginFill(Colors::White);
    g.lineStyle(1.5, Colors::Ink);  // cards hang behind it
    g.moveTo(kWidth / 2, 0);
    g.lineTo(kWidth, kHeight);
    g.lineTo(0, kHeight);
    g.lineTo(kWidth / 2, 0);
    g.endFill();
    arrow->setTouchable(false);
    arrow->setPosition(kMiddle - kWidth / 2, kArrowY);
    return arrow;
}

// --- what it says ---

void PrizeWheel::showReady() {
    if (spinsLeft_ > 0) {
        showSpinButton();
        showStartMessage();
    } else {
        showNoTokens();
    }
}

void PrizeWheel::showStartMessage() {
    message_->removeChildren();
    const auto line = [this](double size, const char* key, double y, std::uint32_t color) {
        auto text = TextHelper::buildCenteredLabel(
            {.font = Klocalefont::BOLD, .size = TextHelper::legible(size), .color = color}, LS(key),
            PrizeDisplay::kWidth);
        text->setY(y);
        message_->addChild(text);
    };
    line(26, "prizewheel.gainlevels", 30, Colors::White);
    line(16, "prizewheel.byusingvesk", 64, Colors::Cream);
    parent_->addChild(message_);
    fShowStart_ = false;
}

void PrizeWheel::showNoTokens() {
    constexpr double kWidth = 240;
    spinButton_->setVisible(false);
    spinButton_->setTouchable(false);
    instructions_->setVisible(false);
    arrow_->removeFromParent();
    display_->hide();
    message_->removeChildren();
    auto text = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = TextHelper::legible(16), .color = Colors::White}, LS("prizewheel.lowvesk"),
        kWidth);
    text->setPosition((PrizeDisplay::kWidth - kWidth) / 2, (PrizeDisplay::kHeight - text->height()) / 2);
    message_->addChild(text);
    parent_->addChild(message_);
}

// --- tokens ---

void PrizeWheel::setTokenCount(int tokens) {
    setNumSpins(tokens / kTokensForSpin);
    tokens_ = tokens;
}

void PrizeWheel::setNumSpins(int count) {
    spinsLeft_ = count;
    if (count <= 0) fKeepSpinning_ = false;
    if (fSpinning_ || refusal_ || !spinButton_) return;
    if (count <= 0) return showNoTokens();
    showSpinButton();
    if (fShowStart_) showStartMessage();
}

void PrizeWheel::onShown() {
    spinCount_ = 0;
    fKeepSpinning_ = false;
    if (fSpinning_ || refusal_) return;
    if (std::exchange(fMissed_, false)) return;  // he sees now what it was
    display_->hide(false);
    showReady();
}

void PrizeWheel::showSpinButton() {
    if (fShowUpsell_) dispatchEvent(Event(UPSELL));
    if (!spinButton_->visible()) {
        message_->removeFromParent();
        spinButton_->setVisible(true);
        spinButton_->setScale(0);
        spinButton_->setPosition(kMiddle, kButtonY);
        growing_ = make<ScaleHelper>(spinButton_, 1, 300);
        growing_->start();
        if (fKeepSpinning_) return spin();
    }
    spinButton_->setTouchable(true);
    instructions_->setVisible(true);
    parent_->addChild(arrow_);
    bouncer_->start();
}

void PrizeWheel::onUpsellShown(DisplayObject&) {
    fShowUpsell_ = false;
    spinCount_ = 1;
}

// --- a spin ---

void PrizeWheel::onSpinClick(MouseEvent& event) {
    if (fSpinning_) return;
    fKeepSpinning_ = event.shiftKey() && event.altKey();
    spin();
}

void PrizeWheel::spin() {
    if (fSpinning_) return;
    if (spinsLeft_ <= 0) {
        fKeepSpinning_ = false;
        return;
    }
    if (!handler_->sendSpinRequest()) return;
    setTurning(true);
    display_->hide();
    spinButton_->setVisible(false);
    spinButton_->setTouchable(false);
    Kmoneylock::PrizeWheel.lock(parent_.get());
    fAsked_ = true;
    after(WaitBox::kPatience, &PrizeWheel::giveUp);
    message_->removeFromParent();
    arrow_->removeFromParent();
    bouncer_->stop(false, true);
    instructions_->setVisible(false);
    --spinsLeft_;
    if (++spinCount_ % kUpsellEvery == 1) fShowUpsell_ = true;
}

void PrizeWheel::setTurning(bool fTurning) {
    fSpinning_ = fTurning;
    dispatchEvent(Event(TURNING));
}

void PrizeWheel::showCards(const std::vector<WheelCard>& cards) {
    fCards_ = true;
    wheel_->showCards(cards, pathOffset_);
}

void PrizeWheel::setResult(const Spin& spin) {
    fAsked_ = false;
    if (step_) step_->cancel();
    tokens_ = spin.tokens;
    wheel_->setResult(spin, pathOffset_);
}

void PrizeWheel::spinWheel(int delay, int duration, int laps) {
    if (!std::exchange(fFrames_, true)) EnterFrameHelper::addListener({this, &PrizeWheel::onFrame});
    const int target = wheel_->getPrizePosition() * 360 / kCardsOfWheel;
    wheel_->startSpin(duration ? duration : kDuration, laps ? laps : kLaps, target, kStartUp, delay);
    spinsLeft_ = tokens_ / kTokensForSpin;
    Output::trace("PrizeWheel: Spin started, spins left " + std::to_string(spinsLeft_));
}

void PrizeWheel::onFrame() { wheel_->spin(); }

void PrizeWheel::stopFollowingFrames() {
    if (std::exchange(fFrames_, false)) EnterFrameHelper::removeListener({this, &PrizeWheel::onFrame});
}

void PrizeWheel::stopWaiting() {
    fAsked_ = false;
    if (step_) step_->cancel();
    setTurning(false);
    spinsLeft_ = tokens_ / kTokensForSpin;
    Kmoneylock::PrizeWheel.unlock();
}

// No answer has come, and none will. Whose connection is lost has been told, and the wheel begins anew once he is back.
void PrizeWheel::giveUp() {
    if (ClientSocket::isAway(ClientSocket::kTypeInfo)) return;
    stopWaiting();
    showReady();
    WaitBox::tell(WaitBox::End::TooLate);
}

void PrizeWheel::spinInvalid(const PrizeWheelError& error) {
    stopWaiting();
    refusal_ = parent_->addChild(make<PopUpMessage>());
    refusal_->show(error.title(), error.text());
    refusal_->setPosition(kMiddle - refusal_->width() / 2, (PrizeDispenser::kFrameHeight - refusal_->height()) / 2);
    refusal_->listen("close", this, [this] {
        refusal_ = nullptr;
        showReady();
    });
}

// Who closes the prizes while it turns reads what it was.
static void tellUnseen(const Item& prize) {
    SystemLink::toast(LS("prizewheel.unseen", prize.getName()).toString() + "&icon=Vesk_Wheel2&link=prizes");
}

// --- the ring stands: three cards turn over, one after the other ---

void PrizeWheel::after(double delay, void (PrizeWheel::*step)()) { step_ = Delayer::call(delay, {this, step}); }

void PrizeWheel::onSpinComplete() {
    wheel_->flipCardToRevealPrize(0);
    if (wheel_->getPrizeItem()) display_->showPrize(wheel_->getPrizeItem());
    message_->removeFromParent();  // it may have begun anew, for a turn whose answer came late
    parent_->addChild(display_);
    addBurst(*burst_, {kMiddle, kPrizeY}, 0.9);
    Kmoneylock::PrizeWheel.unlock();
    after(300, &PrizeWheel::revealLeft);
}

void PrizeWheel::revealLeft() {
    wheel_->flipCardToRevealPrize(-1);
    after(150, &PrizeWheel::revealRight);
}

void PrizeWheel::revealRight() {
    wheel_->flipCardToRevealPrize(1);
    wheel_->stopLightAnimation();
    if (prizeSound_ && parent_->stage()) prizeSound_->play(this);
    after(1000, &PrizeWheel::revealed);
}

void PrizeWheel::revealed() {
    wheel_->wonItem();
    stopFollowingFrames();
    setTurning(false);
    fMissed_ = !parent_->stage();
    if (fMissed_ && wheel_->getPrizeItem()) tellUnseen(*wheel_->getPrizeItem());
    if (spinsLeft_ > 0) {
        showSpinButton();
    } else if (!fMissed_) {
        constexpr double kSlidesOut = 400;
        display_->hide();
        after(kSlidesOut, &PrizeWheel::showNoTokensLeft);
    }
    dispatchEvent(Event(LEVELUP));
}

void PrizeWheel::showNoTokensLeft() {
    if (spinsLeft_ <= 0 && !fSpinning_) showNoTokens();
}

void PrizeWheel::enableSound(bool fOn) {
    wheel_->enableSound(fOn);
    prizeSound_ = fOn ? Ksound::mk("i/audio/prize.mp3") : nullptr;
    if (prizeSound_) prizeSound_->load(this);
}

}  // namespace zantalia
