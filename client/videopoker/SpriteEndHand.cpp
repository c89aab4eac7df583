/*
 * Plays the bar over a finished hand as one timeline, in which showIn computes the whole picture
 * from the milliseconds passed. animateIn runs that timeline from 0 to 800. animateOut jumps to
 * its end, hides the words, runs showDark backwards and takes the sprite off its parent. animateIn
 * has to come first, since animateOut stops the tween that it made.
 */
#include "client/videopoker/SpriteEndHand.h"

#include "client/assets/ArtLibrary.h"

namespace zantalia {

using runtime::make;

static constexpr double kHeight = 64, kWhole = 800;

static Ref<runtime::Sprite> band(std::uint32_t color, double width) {
    runtime::Paint paint;
    paint.kind = runtime::Paint::Linear;
    // The top byte is the opacity, about 25% at the left and 70% at the right, so the colour
    // passed in must leave that byte empty.
    paint.stops = {{0, 0x40000000 | color}, {1, 0xB3000000 | color}};
    paint.matrix = {width, 0, 0, width, 0, 0};
    auto band = make<runtime::Sprite>();
    band->graphics().beginFill(paint);
    band->graphics().drawRect(0, -kHeight / 2, width, kHeight);
    band->graphics().endFill();
    return band;
}

SpriteEndHand::SpriteEndHand(double width, double playAgainX)
    : width_(width),
      playAgainX_(playAgainX),
      bg_(addChild(band(0xFFFFFF, width))),
      bg2_(addChild(band(0, width))),
      spritePlayAgain_(addChild(ArtLibrary::create("MC_PlayAgain"))) {
    spritePlayAgain_->setY(-21);
    setTouchable(false);
}

void SpriteEndHand::animateIn() {
    if (motion_) motion_->stop();
    const ValueTween::Function show(this, &SpriteEndHand::showIn);
    // Range and duration are the same number, so with linear easing the value is the time in
    // milliseconds.
    motion_ = make<ValueTween>(show, show, 0, kWhole, kWhole);
    motion_->setEasing(&Easing::linear);
    // Sets the first picture at once, so that nothing of an earlier run shows until the tween
    // moves.
    showIn(0);
}

void SpriteEndHand::showDark(double part) {
    bg2_->setScaleY(part);
    bg2_->setAlpha(0.25 + 0.75 * part);
}

// First a white flash from the left, then the dark band opens and the words come in and drift on.
void SpriteEndHand::showIn(double t) {
    constexpr double kSweep = 400, kFlash = 565, kOpen = 250, kSlide = 330, kDrift = 5.0 / 70, kDim = 0.7;
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    // The flash starts one width to the left and is in place at 400; it has faded out at 565.
    bg_->setX(-width_ * std::max(0.0, 1 - t / kSweep));
    bg_->setAlpha(std::max(0.0, 1 - t / kFlash));
    const double since = std::max(0.0, t - kSweep);
    showDark(std::min(1.0, since / kOpen));
    spritePlayAgain_->setAlpha(since > 0 ? std::min(1.0, 0.25 + 1.5 * since / kSlide) : 0);
    // The words overshoot a little, reach playAgainX_ 330 ms after the sweep and then drift; at
    // 800 they are 5 further right.
    spritePlayAgain_->setX(
        since < kSlide ? backOut(since, -50, playAgainX_ + 50, kSlide) : playAgainX_ + kDrift * (since - kSlide));
    // Stays at 0.7 for the first half of the slide, then rises to 1 at its end.
    const double bright = std::clamp(kDim + (1 - kDim) * (2 * since / kSlide - 1), kDim, 1.0);
    spritePlayAgain_->setColorTransform({bright, bright, bright});
}

void SpriteEndHand::animateOut() {
    constexpr double kClose = 250;
    if (!parent()) return;
    motion_->stop();
    // A bar that is sent away while still coming in skips to its full size, from which the band
    // closes.
    showIn(kWhole);
    spritePlayAgain_->setAlpha(0);
    const auto gone = [this](double) { removeFromParent(); };
    motion_ = make<ValueTween>(
        ValueTween::Function(this, &SpriteEndHand::showDark), ValueTween::Function(this, gone), 1, 0, kClose);
    motion_->setEasing(&Easing::linear);
}

}  // namespace zantalia
