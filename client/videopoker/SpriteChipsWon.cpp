#include "client/videopoker/SpriteChipsWon.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr double kPlateHeight = 72, kSpring = 300;

SpriteChipsWon::SpriteChipsWon(bool useCoinIcon)
    : plate_(addChild(ArtLibrary::create("MC_Popup_Black"))),
      icon_(addChild(ArtLibrary::create(useCoinIcon ? "Coin_Big" : "MC_Icon_Chips"))),
      starburst_(ArtLibrary::create("MC_Starburst")),
      amount_(make<LocaleTextField>()) {
    constexpr double kIcon = 24;
    const auto caption = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = 12, .color = Colors::White}, FS("YOU WON"), 100);
    caption->setPosition(-50, 6 - kPlateHeight);
    addChild(caption);
    icon_->setScale(std::min(kIcon / icon_->width(), kIcon / icon_->height()));
    amount_->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = 26, .color = Colors::White});
    amount_->setAutoSize(runtime::TextField::AutoSize::Left);
    addChild(amount_);
    starburst_->setPosition(-100, -150);
    setTouchable(false);
    spring_ = make<TweenHelper>(Ref<DisplayObject>(this), "scaleY", 0, 1, kSpring, Easing::out(&Easing::backIn));
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, kSpring, &Easing::linear);
}

void SpriteChipsWon::setAmountWon(int amount) {
    constexpr double kGap = 2, kBorder = 14;
    amount_->setText(StringUtils::formatInteger(amount));
    const double width = amount_->width() + icon_->width() + kGap;
    icon_->setPosition(-width / 2, 25 - kPlateHeight);
    amount_->setPosition(icon_->x() + icon_->width() + kGap, 18 - kPlateHeight);
    if (width > plate_->width() - kBorder) plate_->setWidth(width + kBorder);
    plate_->setPosition(-plate_->width() / 2, -kPlateHeight);
}

void SpriteChipsWon::animateIn() {
    starburst_->removeFromParent();
    fade_->stop(false, true);
    setAlpha(1);
    spring_->start(0, false, {this, &SpriteChipsWon::shine});
}

void SpriteChipsWon::shine() {
    constexpr int kFramesPerSecond = 24;
    if (!stage()) return;
    addChildAt(starburst_, 0);
    auto* rays = dynamic_cast<runtime::Clip*>(starburst_.get());
    ClipHelper::playRealtime(rays, 1, rays->totalFrames(), kFramesPerSecond, {}, nullptr, true);
}

void SpriteChipsWon::animateOut() {
    if (parent()) fade_->start(0, true);
}

}  // namespace zantalia
