/*
 * Lays out a caption, an icon and an amount on a dark plate, then springs the plate open, adds
 * turning rays and later fades it. setAmountWon fits the plate to the text, so it belongs before
 * animateIn. The two tweens are built once in the constructor and started anew for each showing.
 */
#include "client/videopoker/SpriteChipsWon.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr double kPlateHeight = 72, kSpring = 300;

SpriteChipsWon::SpriteChipsWon(bool useCoinIcon)
    : spriteBG_(addChild(ArtLibrary::create("MC_Popup_Black"))),
      spriteChips_(addChild(ArtLibrary::create(useCoinIcon ? "Coin_Big" : "MC_Icon_Chips"))),
      starburst_(ArtLibrary::create("MC_Starburst")),
      tfAmount_(make<LocaleTextField>()) {
    constexpr double kIcon = 24;
    const auto caption = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = 15, .color = Colors::White}, LS("vpoker.won"), 100);
    caption->setPosition(-50, 3 - kPlateHeight);
    addChild(caption);
    spriteChips_->setScale(std::min(kIcon / spriteChips_->width(), kIcon / spriteChips_->height()));
    tfAmount_->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = 26, .color = Colors::White});
    tfAmount_->setAutoSize(runtime::TextField::AutoSize::Left);
    addChild(tfAmount_);
    starburst_->setPosition(-100, -150);
    setTouchable(false);
    // Scaling in y opens the plate upwards, because its parts lie above the origin, at negative y.
    spring_ = make<TweenHelper>(Ref<DisplayObject>(this), "scaleY", 0, 1, kSpring, Easing::out(&Easing::backIn));
    fade_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, kSpring, &Easing::linear);
}

void SpriteChipsWon::setAmountWon(int amount) {
    constexpr double kGap = 2, kBorder = 14;
    tfAmount_->setText(StringUtils::formatInteger(amount));
    const double width = tfAmount_->width() + spriteChips_->width() + kGap;
    // Icon, gap and amount are centred as one: with an icon of 24 and an amount of 80 the width is
    // 106, the icon starts at -53 and the amount at -27.
    spriteChips_->setPosition(-width / 2, 25 - kPlateHeight);
    tfAmount_->setPosition(spriteChips_->x() + spriteChips_->width() + kGap, 18 - kPlateHeight);
    // The plate only grows: after a wide amount it keeps that width for smaller ones.
    if (width > spriteBG_->width() - kBorder) spriteBG_->setWidth(width + kBorder);
    spriteBG_->setPosition(-spriteBG_->width() / 2, -kPlateHeight);
}

void SpriteChipsWon::animateIn() {
    starburst_->removeFromParent();
    // A fade that still runs would go on lowering the alpha that is set next.
    fade_->stop(false, true);
    setAlpha(1);
    spring_->start(0, false, {this, &SpriteChipsWon::shine});
}

void SpriteChipsWon::shine() {
    constexpr int kFramesPerSecond = 24;
    // This is called by the spring, and the plate may have left the stage by then.
    if (!stage()) return;
    // Index 0 puts the rays behind the plate.
    addChildAt(starburst_, 0);
    auto* rays = dynamic_cast<runtime::Clip*>(starburst_.get());
    ClipHelper::playRealtime(rays, 1, rays->totalFrames(), kFramesPerSecond, {}, nullptr, true);
}

void SpriteChipsWon::animateOut() {
    if (parent()) fade_->start(0, true);
}

}  // namespace zantalia
