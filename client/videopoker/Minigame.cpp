#include "client/videopoker/Minigame.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/poker/ThrowObject.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr double kPath = 520, kStart = -110, kSpeed = 0.25;

SpritePuppy::SpritePuppy() : x_(kStart) {
    addChild(ArtLibrary::create("MC_Dog_Bowl"))->setPosition(kPath + 50, 53);
    setTouchable(false);
    show("MC_Dog_Wag");
}

void SpritePuppy::show(const char* name) {
    if (shown_) shown_->removeFromParent();
    shown_ = addChild(ArtLibrary::create(name));
    shown_->setX(x_);
}

void SpritePuppy::walkTo(double x) {
    show("MC_Dog_Walk");
    const auto arrived = [this, x](double) {
        x_ = x;
        show("MC_Dog_Wag");
    };
    way_ = make<ValueTween>(ValueTween::Function(this, [this](double at) { shown_->setX(x_ = at); }),
                            ValueTween::Function(this, arrived), x_, x, std::abs(x - x_) / kSpeed);
    way_->setEasing(&Easing::linear);
}

void SpritePuppy::enter() {
    x_ = kStart;
    walkTo(0);
}

void SpritePuppy::setProgress(double part) {
    if (kPath * part > x_) walkTo(kPath * part);
}

void SpritePuppy::reactToTreat(bool fGood) {
    show(fGood ? "MC_Dog_Yes" : "MC_Dog_No");
    if (auto* clip = dynamic_cast<runtime::Clip*>(shown_.get()))
        clip->setFrameScript(clip->totalFrames(), {this, [clip] { clip->stop(); }});
}

void Minigame::start(std::vector<int> chipsPerClick, Done onComplete, Won onWon) {
    constexpr int kTreats = 7, kFirstRow = 4;
    chips_ = std::move(chipsPerClick);
    onComplete_ = std::move(onComplete);
    onWon_ = std::move(onWon);
    removeChildren();
    const auto words = make<LocaleTextField>();
    words->setDefaultTextFormat(
        {.font = Klocalefont::BOLD, .size = 15, .color = Colors::White, .align = runtime::TextAlign::Center});
    words->setWordWrap(true);
    words->setSize(340, 60);
    words->setPosition(178, 262);
    words->setText(LS("vpoker.bonus.puppy"));
    words->setTouchable(false);
    addChild(words);
    for (int i = 0; i < kTreats; ++i) {
        const auto treat = addChild(ArtLibrary::create("MC_Bonus_" + std::to_string(i + 1)));
        treat->setName("treat" + std::to_string(i + 1));
        treat->setPosition(347 + (i < kFirstRow ? -225 + 150 * i : -165 + 150 * (i - kFirstRow)),
                           i < kFirstRow ? 160 : 222);
        treat->setButtonMode(true);
        treat->addEventListener("click", {this, [this, treat = treat.get()] { pick(treat); }});
    }
}

void Minigame::pick(runtime::DisplayObject* treat) {
    treat->setTouchable(false);
    if (chips_.empty()) {
        puppy_->reactToTreat(false);
        removeChildren();
        Delayer::call(3000, {puppy_.get(), &SpritePuppy::enter});
        return onComplete_();
    }
    const int chips = chips_.front();
    chips_.erase(chips_.begin());
    puppy_->reactToTreat(true);
    onWon_(chips);
    const auto won = TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 24, .color = Colors::Gold},
                                                    FS("+" + StringUtils::formatInteger(chips)), 100);
    won->setPosition(treat->x() - 50, treat->y() - 48);
    won->setTouchable(false);
    addChild(won);
    Delayer::call(900, {this, [won = won.get(), treat] {
                            won->removeFromParent();
                            treat->removeFromParent();
                        }});
}

}  // namespace zantalia
