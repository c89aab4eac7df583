/*
 * Shows chips or Vesk as an icon with a number beside it, both built by one shared helper.
 * updateChips only notes the goal and starts listening to frames; onEnterFrame then moves the
 * shown number towards it and stops listening once they are equal. updateVesk writes its number at
 * once, and only if it is above zero.
 */
#include "client/videopoker/SpriteChips.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/text/StringUtils.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

static Ref<LocaleTextField> addAmount(runtime::Sprite& display, const char* icon) {
    constexpr double kIcon = 22, kWidth = 70, kHeight = 24;
    const auto picture = display.addChild(ArtLibrary::create(icon));
    const runtime::Rect drawn = picture->localBounds();
    const double scale = kIcon / drawn.width;
    picture->setScale(scale);
    // The scaled offset of the drawing is taken off again, so its left edge lands at 2 and its top
    // at 0.
    picture->setPosition(2 - drawn.x * scale, -drawn.y * scale);
    auto amount = display.addChild(TextHelper::buildCenteredLabel(
        {.font = Klocalefont::BOLD, .size = 17, .color = Colors::White}, FS(""), kWidth));
    amount->setWordWrap(false);  // hundreds of millions get smaller
    amount->setAutoSize(runtime::TextField::AutoSize::None);
    amount->setSize(kWidth, kHeight);
    amount->setPosition(25, -1);
    amount->setReduceFontSizeToFit(true);
    display.setTouchable(false);
    return amount;
}

SpriteChips::SpriteChips(bool useCoinIcon) : tfChips_(addAmount(*this, useCoinIcon ? "Coin_Big" : "MC_Icon_Chips")) {}

void SpriteChips::updateChips(double chips) {
    // Rounded, so that the whole steps of onEnterFrame can meet it exactly.
    amountCurrent_ = std::round(chips);
    EnterFrameHelper::addListener({this, &SpriteChips::onEnterFrame}, false);
}

// Half of the way in each frame.
void SpriteChips::onEnterFrame() {
    const double way = amountCurrent_ - amountDisplay_;
    if (way == 0) return EnterFrameHelper::removeListener({this, &SpriteChips::onEnterFrame});
    // Rounding down turns a way of -1 into a step of -1, but a way of 1 into 0, which needs the
    // forced step. From 0 to 10 it shows 5, 7, 8, 9, 10.
    const double step = std::floor(way / 2);
    amountDisplay_ += step != 0 ? step : 1;
    tfChips_->setText(StringUtils::formatInteger(amountDisplay_));
}

SpriteVesk::SpriteVesk() : tfVesk_(addAmount(*this, "Icon_VeskBubble")) { tfVesk_->setText("0"); }

void SpriteVesk::updateVesk(int vesk) {
    if (vesk > 0) tfVesk_->setText("+" + std::to_string(vesk));
}

}  // namespace zantalia
