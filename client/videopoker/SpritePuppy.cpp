#include "client/videopoker/SpritePuppy.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/Delayer.h"
#include "client/videopoker/VideoPokerAssets.h"

namespace zantalia {

using runtime::make;

static constexpr double kCharacterPathLength = 520, kCharacterStart = -110, kSpeed = 0.25;

SpritePuppy::SpritePuppy() : x_(kCharacterStart) {
    addChild(ArtLibrary::create("MC_Dog_Bowl"))->setPosition(kCharacterPathLength + 50, 53);
    setTouchable(false);
    show("MC_Dog_Wag");
}

void SpritePuppy::show(const char* name) {
    if (shown_) shown_->removeFromParent();
    shown_ = addChild(ArtLibrary::create(name));
    shown_->setX(x_);
}

void SpritePuppy::walkTo(double x, void (SpritePuppy::*onArrival)()) {
    if (way_) way_->stop();
    show("MC_Dog_Walk");
    const auto arrived = [this, x, onArrival](double) {
        x_ = x;
        show("MC_Dog_Wag");
        if (onArrival) (this->*onArrival)();
    };
    way_ = make<ValueTween>(ValueTween::Function(this, [this](double at) { shown_->setX(x_ = at); }),
                            ValueTween::Function(this, arrived), x_, x, std::abs(x - x_) / kSpeed);
    way_->setEasing(&Easing::linear);
}

void SpritePuppy::enter() {
    x_ = kCharacterStart;
    VideoPokerAssets::playSound("MoveForward", this);
    walkTo(0);
}

void SpritePuppy::exit(double x) { walkTo(x, &SpritePuppy::comeBack); }

void SpritePuppy::comeBack() {
    constexpr double kAway = 2000;
    Delayer::call(kAway, {this, &SpritePuppy::enter});
}

void SpritePuppy::setProgress(double part) {
    if (kCharacterPathLength * part <= x_) return;
    VideoPokerAssets::playSound("MoveForward", this);
    walkTo(kCharacterPathLength * part);
}

void SpritePuppy::reactToTreat(bool fGood) {
    if (way_) way_->stop();
    show(fGood ? "MC_Dog_Yes" : "MC_Dog_No");
    if (auto* clip = dynamic_cast<runtime::Clip*>(shown_.get()))
        clip->setFrameScript(clip->totalFrames(), {this, [clip] { clip->stop(); }});
}

}  // namespace zantalia
