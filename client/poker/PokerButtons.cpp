// The card table's screen: the four carved heads with which one acts, and the raise panel.
#include <numeric>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/Delayer.h"
#include "client/poker/ZantaliaPokerCore.h"
#include "client/poker/ZantaliaPokerGameUI.h"
#include "client/ui/Drag.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr const char* kHeads[] = {"buttonFold", "buttonCheck", "buttonCall", "buttonRaise"};
static constexpr double kTorchesUp = -64, kTorchesDown = 150, kTorches = 200, kRaiseAway = -150;

// --- the heads ---

void ZantaliaPokerGameUI::setAnimationButtonState(const std::string& button, const std::string& look, bool fForce) {
    const Ref<Clip> clip = partOf(*actions_, button);
    const bool fFixed = partOf(*clip, "mcDown")->visible() || partOf(*clip, "mcDisabled")->visible();
    if (!fForce && look != "down" && fFixed) return;
    for (const char* layer : {"off", "over", "down", "react", "disabled"}) {
        std::string name = std::string("mc") + layer;
        name[2] = char(std::toupper(name[2]));
        const Ref<Clip> shown = partOf(*clip, name);
        shown->setVisible(look == layer);
        if (look != layer) {
            shown->stop();
        } else if (look == "off") {
            shown->gotoAndStop(1);
        } else {
            shown->gotoAndPlay(1);
        }
    }
    clip->childByName("mcHit")->setButtonMode(look == "off" || look == "over");
}

void ZantaliaPokerGameUI::setUIState(Buttons state, bool fContinue) {
    if (state == buttons_ || (buttons_ == Buttons::Animating && state != Buttons::Enabled)) return;
    buttons_ = state;
    const Ref<Clip> torches = partOf(*actions_, "mcTorches");
    const bool fOn = state == Buttons::Enabled;
    partOf(*actions_, "mcExtraFern")->setVisible(fOn);
    partOf(*actions_, "mcPalms")->gotoAndStop(fOn ? 1 : 2);
    if (fOn) {
        const PokerState& now = *current();
        const bool fMayRaise = now.maxRaiseAmount > 0 && now.allInAmount - now.callAmount >= now.maxRaiseAmount;
        fButtonsComing_ = true;
        fadeInUI();
        for (const char* head : kHeads) setAnimationButtonState(head, "off");
        if (!fMayRaise) setAnimationButtonState("buttonRaise", "disabled");
        torches->setY(kTorchesDown);
        torches->setVisible(true);
        tween(torches, "y", kTorchesUp, kTorches, &Easing::linear,
              {this, [this] {
                   fButtonsComing_ = false;
                   fButtonsDone_ = true;
                   findNextState();
               }});
        return;
    }
    for (const char* head : kHeads) setAnimationButtonState(head, "disabled");
    closeRaise(300);
    tween(torches, "y", kTorchesDown, kTorches, &Easing::linear,
          {this, [this, fContinue] {
               if (buttons_ == Buttons::Enabled) return;
               partOf(*actions_, "mcTorches")->setVisible(false);
               if (fContinue && std::exchange(fPressHeld_, false)) checkForNextPokerState();
           }});
    if (partOf(*autoPlay_, "mcAutoPilot")->visible()) fadeOutUI();
}

void ZantaliaPokerGameUI::fadeInUI() {
    const PokerState* state = current();
    const bool fCheck = state && state->callAmount == 0;
    for (const char* head : kHeads) {
        const Ref<Clip> clip = partOf(*actions_, head);
        const std::string name = head;
        clip->setVisible(name != (fCheck ? "buttonCall" : "buttonCheck"));
        clip->setAlpha(0);
        tween(clip, "alpha", 1, 200);
    }
    textOf(*actions_, "txtCallAmount")->setVisible(!fCheck);
    callChip_->setVisible(!fCheck && !textOf(*actions_, "txtCallAmount")->text().empty());
}

void ZantaliaPokerGameUI::fadeOutUI() {
    for (const char* head : kHeads) tween(partOf(*actions_, head), "alpha", 0, 200);
    textOf(*actions_, "txtCallAmount")->setVisible(false);
    callChip_->setVisible(false);
}

bool ZantaliaPokerGameUI::mayPress() const { return buttons_ == Buttons::Enabled && !fButtonsComing_ && fTorchDone_; }

// What comes meanwhile waits until the buttons have gone.
void ZantaliaPokerGameUI::press() {
    buttons_ = Buttons::Animating;
    fPlaying_ = fPressHeld_ = true;
}

void ZantaliaPokerGameUI::pressEnded() {
    if (buttons_ != Buttons::Animating) return;
    buttons_ = Buttons::Unset;
    setUIState(Buttons::Disabled, true);
    if (fAutoPlayAllowed_) autoPlay_->setVisible(true);
}

void ZantaliaPokerGameUI::clickFold() {
    if (!mayPress()) return;
    press();
    addInstantStatus(0, 1, 0, 0);
    controller_->pokerFold();
    controller_->playSound("fold");
    for (const char* head : kHeads) setAnimationButtonState(head, "react");
    setAnimationButtonState("buttonFold", "down");
}

void ZantaliaPokerGameUI::clickCall() {
    if (!mayPress()) return;
    const PokerState& state = *current();
    const int call = state.callAmount;
    press();
    controller_->pokerCall();
    for (const char* head : kHeads) setAnimationButtonState(head, "react");
    setAnimationButtonState(call == 0 ? "buttonCheck" : "buttonCall", "down");
    if (call > 0 && call >= state.allInAmount) {
        controller_->showVolcano();
        addInstantStatus(state.allInAmount, 0, 0, 1);
        controller_->playSound("allin");
    } else {
        controller_->playSound(call == 0 ? "check" : "call");
        addInstantStatus(0, 0, call, 0);
    }
}

void ZantaliaPokerGameUI::clickRaise() {
    fRaiseClicked_ = true;
    const Ref<Clip> button = partOf(*actions_, "buttonRaise");
    if (!button->childByName("mcHit")->buttonMode() || !mayPress()) return;
    button->setTouchable(false);
    createRaiseDialog();
}

void ZantaliaPokerGameUI::clickRaiseButton() {
    const PokerState& state = *current();
    fRaiseClicked_ = true;
    const int call = state.callAmount, amount = std::min(std::max(raiseAmount_, raiseMin_), state.maxRaiseAmount);
    closeRaise(200);
    if (!mayPress()) return;
    if (amount < state.minRaiseAmount && amount < state.maxRaiseAmount) {
        return addActivity("Raise denied because it was too low");
    }
    press();
    controller_->pokerRaise(amount);
    const bool fAllIn = amount + call >= state.allInAmount;
    if (fAllIn) controller_->showVolcano();
    addInstantStatus(fAllIn ? amount + call : amount, 0, 0, fAllIn);
    controller_->playSound(fAllIn ? "allin" : "raise");
    for (const char* head : kHeads) setAnimationButtonState(head, "react");
    setAnimationButtonState("buttonRaise", "down");
}

// --- what one does without being asked ---

void ZantaliaPokerGameUI::setAutoPlay(const std::string& choice) {
    const Ref<Clip> pilot = partOf(*autoPlay_, "mcAutoPilot");
    for (const char* name : {"buttonCheck", "buttonCallAny", "buttonAllIn"})
        partOf(*pilot, name)->gotoAndStop(choice == name ? 3 : 1);
}

std::string ZantaliaPokerGameUI::getAutoPlaySelected() const {
    const Ref<Clip> pilot = partOf(*autoPlay_, "mcAutoPilot");
    for (const char* name : {"buttonCheck", "buttonCallAny", "buttonAllIn"}) {
        if (partOf(*pilot, name)->currentFrame() == 3) return name;
    }
    return kManual;
}

void ZantaliaPokerGameUI::showAutoPilot(bool fShow) {
    partOf(*autoPlay_, "mcAutoPilot")->setVisible(fShow);
    partOf(*autoPlay_, "buttonCloseAutoPlay")->setVisible(fShow);
    partOf(*autoPlay_, "buttonAutoToggle")->gotoAndStop(fShow ? 2 : 1);
    fShow ? fadeOutUI() : fadeInUI();
}

// --- the raise panel ---

void ZantaliaPokerGameUI::closeRaise(double duration) {
    partOf(*actions_, "buttonRaise")->setTouchable(true);
    if (!raise_) return;
    const Ref<Clip> panel = std::exchange(raise_, nullptr);
    steps_.clear();
    tween(panel, "y", kRaiseAway, duration, nullptr, {this, [panel = panel.get()] { panel->removeFromParent(); }});
}

void ZantaliaPokerGameUI::createRaiseDialog() {
    constexpr double kAboveHeads = 58, kSlide = 200;  // there it covers neither cards nor chips
    constexpr std::size_t kLabels = 13;
    const PokerState& state = *current();
    raiseMin_ = state.minRaiseAmount;
    raiseMax_ = state.maxRaiseAmount;
    raiseAmount_ = std::min(raiseMin_, raiseMax_);
    raise_ = ArtLibrary::create<Clip>("classRaiseBG");
    raise_->gotoAndStop(1);
    const bool fLarge = Kworld::current().fDazmora() || TextHelper::isOnPhone();  // there the steps can't be read else
    raise_->setScale(fLarge ? Plat::current().scalePokerRaiseDialog() : 0.95);
    raise_->setPosition(250, kRaiseAway);
    raise_->listen("escape", this, [this] { closeRaise(200); });  // notices wait meanwhile, too
    addChild(raise_);
    const auto fadeWords = [this] {  // of who sits above it
        if (raise_) WorldChatBubble::fadeNear(raise_->bounds(stage2d()));
    };
    tween(raise_, "y", kAboveHeads, kSlide, nullptr, {this, fadeWords});

    std::vector<int> values{state.allInAmount - state.callAmount};
    if (raiseMax_ > raiseMin_) values = computePokerValues(raiseMin_, raiseMax_);
    for (std::size_t i = 0; i < kLabels; ++i) {
        TextField* label = textOf(*raise_, ("labelBet" + std::to_string(i)).c_str());
        label->setTouchable(false);
        label->setText("");
        if (i >= values.size()) continue;
        const auto step =
            make<ButtonBet>(values[i], int(i), *label, ButtonBet::Function(this, &ZantaliaPokerGameUI::chooseRaise));
        Drag::follow(*step, {.move = {this, &ZantaliaPokerGameUI::dragPeg},
                             .end = {this, &ZantaliaPokerGameUI::dropPeg},
                             .reach = Drag::kReach});
        steps_.push_back(raise_->addChild(step));
    }

    const runtime::Rect box = raise_->childByName("amount")->bounds(raise_.get());
    raiseField_ = make<LocaleTextField>();
    raiseField_->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 24, .color = Colors::Cream, .align = runtime::TextAlign::Center});
    raiseField_->setSize(box.width, box.height);
    raiseField_->setPosition(box.x, box.y);
    raiseField_->setType(TextField::Type::Input);
    raiseField_->setRestrict("0-9");
    raiseField_->setMaxChars(8);
    raiseField_->listen("focusIn", this, [this] {
        raiseField_->setText("");
        raiseAmount_ = 0;  // not what he had chosen before: he doesn't see that any more
    });
    raiseField_->listen("change", this, [this] { Delayer::call(10, {this, &ZantaliaPokerGameUI::typeRaise}); });
    raiseField_->listen("keyDown", this, [this](runtime::KeyboardEvent& event) {
        if (event.keyCode() == runtime::key::Enter) clickRaiseButton();
    });
    raise_->addChild(raiseField_);

    peg_ = raise_->addChild(ArtLibrary::create("MC_stopSelection"));
    peg_->setTouchable(false);
    peg_->setPosition(steps_.front()->x() + 10, steps_.front()->y() + 5);
    double x = 219;
    for (const bool fAll : {false, true}) {
        const Ref<DisplayObject> button = ArtLibrary::create(fAll ? "classAllInButton" : "classRaiseButton");
        button->setName(fAll ? "raiseAllIn" : "raiseConfirm");
        button->setPosition(x, 14);
        button->setButtonMode(true);
        SpriteHelper::addHighlightEventListeners(button.get(), 1.25);
        button->listen("click", this, [this, fAll] {
            if (fAll && !steps_.empty()) chooseRaise(steps_.back()->getValue());
            clickRaiseButton();
        });
        raise_->addChild(button);
        addLabel(*raise_, {x + 2, 19, 76, 20}, LS(fAll ? "poker.allInCaps" : "poker.raiseCaps"),
                 {Klocalefont::BOLD, 15, Colors::Ink});
        x += 88;
    }
    steps_.front()->onClick();
}

void ZantaliaPokerGameUI::chooseRaise(int value) {
    constexpr double kGlide = 200;
    raiseAmount_ = value;
    raiseField_->setText(StringUtils::formatInteger(value));
    for (const Ref<ButtonBet>& step : steps_) {
        if (step->getValue() != value) {
            step->unhighlight();
        } else {
            tween(peg_, "x", step->x() + 10, kGlide);
        }
    }
}

static constexpr double kMiddle = 12;  // of a step

void ZantaliaPokerGameUI::dragPeg() {
    if (steps_.empty()) return;
    const double x = std::clamp(raise_->mouseX(), steps_.front()->x() + kMiddle, steps_.back()->x() + kMiddle);
    peg_->setX(x);
    const auto nearest = std::ranges::min_element(
        steps_, {}, [&](const Ref<ButtonBet>& step) { return std::abs(step->x() + kMiddle - x); });
    raiseAmount_ = (*nearest)->getValue();
    raiseField_->setText(StringUtils::formatInteger(raiseAmount_));
}

// The nearest amount is chosen as by a tap.
void ZantaliaPokerGameUI::dropPeg() {
    const auto step = std::ranges::find(steps_, raiseAmount_, &ButtonBet::getValue);
    if (step != steps_.end()) (*step)->onClick();
}

void ZantaliaPokerGameUI::typeRaise() {
    const double typed = StringUtils::unformatInteger(raiseField_->text());
    raiseAmount_ = int(std::min(typed, double(raiseMax_)));
    raiseField_->setText(StringUtils::formatInteger(raiseAmount_));
    raiseField_->setSelection(raiseField_->length(), raiseField_->length());
}

// --- keys ---

void ZantaliaPokerGameUI::stageReady() {
    for (const bool fDown : {true, false}) {
        stage2d()->listen(fDown ? "keyDown" : "keyUp", this, [this, fDown](runtime::KeyboardEvent& event) {
            keys_[std::size_t(event.keyCode() & 255)] = fDown;
        });
    }
    stage2d()->listen("deactivate", this, [this] { keys_.reset(); });
}

}  // namespace zantalia
