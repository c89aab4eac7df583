#include "client/videopoker/SpriteChipsWon.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;

static constexpr double kPlateHeight = 72, kSpring = 300;

SpriteChipsWon::SpriteChipsWon(bool useCoinIcon)
    : m_spriteBG(addChild(ArtLibrary::create("MC_Popup_Black"))),
      m_spriteChips(addChild(ArtLibrary::create(useCoinIcon ? "Coin_Big" : "MC_Icon_Chips"))),
      m_starburst(ArtLibrary::create("MC_Starburst")),
      m_tfAmount(make<LocaleTextField>()) {
    constexpr double kIcon = 24;
    const auto caption = TextHelper::buildCenteredLabel(
        {.font = Klocalefont::NORMAL, .size = 15, .color = Colors::White}, LS("vpoker.won"), 100);
    caption->setPosition(-50, 3 - kPlateHeight);
    addChild(caption);
    m_spriteChips->setScale(std::min(kIcon / m_spriteChips->width(), kIcon / m_spriteChips->height()));
    m_tfAmount->setDefaultTextFormat({.font = Klocalefont::BLACK, .size = 26, .color = Colors::White});
    m_tfAmount->setAutoSize(runtime::TextField::AutoSize::Left);
    addChild(m_tfAmount);
    m_starburst->setPosition(-100, -150);
    setTouchable(false);
    m_spring = make<TweenHelper>(Ref<DisplayObject>(this), "scaleY", 0, 1, kSpring, Easing::out(&Easing::backIn));
    m_fade = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 1, 0, kSpring, &Easing::linear);
}

void SpriteChipsWon::setAmountWon(int amount) {
    constexpr double kGap = 2, kBorder = 14;
    m_tfAmount->setText(StringUtils::formatInteger(amount));
    const double width = m_tfAmount->width() + m_spriteChips->width() + kGap;
    m_spriteChips->setPosition(-width / 2, 25 - kPlateHeight);
    m_tfAmount->setPosition(m_spriteChips->x() + m_spriteChips->width() + kGap, 18 - kPlateHeight);
    if (width > m_spriteBG->width() - kBorder) m_spriteBG->setWidth(width + kBorder);
    m_spriteBG->setPosition(-m_spriteBG->width() / 2, -kPlateHeight);
}

void SpriteChipsWon::animateIn() {
    m_starburst->removeFromParent();
    m_fade->stop(false, true);
    setAlpha(1);
    m_spring->start(0, false, {this, &SpriteChipsWon::shine});
}

void SpriteChipsWon::shine() {
    constexpr int kFramesPerSecond = 24;
    if (!stage()) return;
    addChildAt(m_starburst, 0);
    auto* rays = dynamic_cast<runtime::Clip*>(m_starburst.get());
    ClipHelper::playRealtime(rays, 1, rays->totalFrames(), kFramesPerSecond, {}, nullptr, true);
}

void SpriteChipsWon::animateOut() {
    if (parent()) m_fade->start(0, true);
}

}  // namespace zantalia
