#include "client/prizes/bubbler/Bubble.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/time/Delayer.h"
#include "client/prizes/bubbler/PrizesWon.h"
#include "client/ui/SpriteHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/PixelTools.h"

namespace zantalia::bubbler {

using namespace runtime;

struct Tint {
    double red, green, blue;
};
static constexpr Tint kColors[] = {{0, 175, 0},   {228, 180, -77}, {128, 0, 150},   {255, 100, 0}, {168, 0, -16},
                                   {255, 0, 158}, {0, 80, -6},     {-16, -16, 160}, {0, 142, 255}};
static constexpr double kSide = 50, kSharpness = 2;  // pixels of its picture for one of the bubble

struct BubbleSounds {
    Ref<Ksound> prize, pop;
};
static BubbleSounds& sounds() {
    static BubbleSounds sounds;
    return sounds;
}

void Bubble::enableSound(bool fOn) {
    if (!fOn) {
        sounds() = {};
    } else if (!sounds().pop) {
        sounds() = {Ksound::mk("i/audio/bubble_clothes.mp3"), Ksound::mk("i/audio/bubble.mp3")};
    }
}

// --- how it looks ---

Bubble::Bubble() : clip_(ArtLibrary::create<Container>("VeskBubble")), bitmap_(make<Bitmap>()) {
    const Tint& tint = Chance::oneOf(kColors);
    DisplayObject& body = *clip_->childAt(0);
    body.setColorTransform({.redOffset = tint.red, .greenOffset = tint.green, .blueOffset = tint.blue});
    body.setAlpha(0.85);
    bitmap_->setScale(1 / kSharpness);
    addChild(bitmap_);
    setMouseChildren(false);
    setButtonMode(true);
}

double Bubble::scaleOf(int vesk) {
    if (vesk == 1) return 0.75;
    return vesk <= 5 ? 1 : vesk <= 10 ? 1.25 : 1.5 + 0.25 * std::min(3, (vesk - 11) / 10);
}

void Bubble::setPrize(const Ref<PrizeInfo>& prize) {
    prize_ = prize;
    setName("bubble" + std::to_string(getVesk()));
    if (auto* amount = SpriteHelper::getByName<TextField>(clip_.get(), "amount")) {
        LocaleTextField::replaceTextField(amount, FS(std::to_string(getVesk())), Klocalefont::BOLD)->setAlpha(0.9);
    }
    if (auto* vesk = SpriteHelper::getByName<TextField>(clip_.get(), "vesk")) {
        auto word = LocaleTextField::replaceTextField(vesk, LS(getVesk() == 1 ? "shell.vesk.single" : "shell.vesk"));
        word->setAlpha(0.8);
    }
    const double scale = scaleOf(getVesk());
    side_ = int(scale * kSide);
    auto pixels = std::make_shared<Pixels>(int(side_ * kSharpness), int(side_ * kSharpness));
    const double drawn = (side_ - 2) / kSide * kSharpness;
    PixelTools::draw(*pixels, *clip_, Matrix::translation(kSharpness, kSharpness) * Matrix::scaling(drawn, drawn));
    bitmap_->setPixels(pixels);
}

void Bubble::fadeTo(double alpha, double enough) {
    if (alpha < 1 ? this->alpha() <= enough : this->alpha() >= enough) return;
    if (fader_) fader_->stop(false, true);
    fader_ = make<TweenHelper>(Ref<DisplayObject>(this), "alpha", this->alpha(), alpha, 500);
    fader_->start();
}

// --- how it moves ---

void Bubble::startMove(const Rect& area, bool fRandomStart) {
    area_ = area;
    startTime_ = Clock::now();
    amplitude_ = int(50 + Chance::part() * area.width / 2);
    velY_ = -0.01 - 0.03 * Chance::part();
    velX_ = 0.06 / amplitude_ * (Chance::part() < 0.5 ? -1 : 1);
    startX_ = int(area.x - 0.2 * area.width + 1.4 * area.width * Chance::part());
    startY_ = int(y());
    if (fRandomStart) {
        const double r = Chance::part();
        startY_ = int(r < 0.5 ? area.bottom() + r * area.height / 2 : area.y - side_ - r * area.height / 2);
    }
    if (startY_ < area.y) velY_ = -velY_;
    setPosition(startX_, startY_);
    setTicking(true);
}

void Bubble::resumeMove() {
    startTime_ = Clock::now();
    startX_ = int(x());
    startY_ = int(y());
    setTicking(true);
}

void Bubble::tick() {
    const double t = Clock::now() - startTime_, before = x() - startX_;
    const double dy = t * velY_, dx = std::sin(t * velX_) * amplitude_;
    setPosition(startX_ + dx, startY_ + dy);
    // Out at the top it comes down again, and out at the bottom it rises.
    const bool fOut = (dy < -5 && y() < -side_) || (dy > 0 && y() > area_.height);
    if (fOut) return startMove(area_, false);
    if (before < 0 && dx > 0 && dx < 1) {  // through the middle of its swing: a wider one
        amplitude_ = int(50 + Chance::part() * area_.width);
        velX_ = 0.08 / amplitude_;
        resumeMove();
    }
    bitmap_->setVisible(Rect{x(), y(), side_, side_}.intersects(area_));
}

// --- how it ends ---

void Bubble::pop(PrizesWon& tray) {
    const Point middle = SpriteStage2d::mapCoordToGlobal(this, {side_ / 2, side_ / 2});
    const Point from = SpriteStage2d::mapCoordToLocal(&tray, middle);
    for (const auto& item : getItems()) {
        item->setStart(from);
        item->setDest(item->isCoins() ? tray.getCoinPosition() : tray.getNextPosition());
        tray.addPrize(item);
        if (item->getImage()) item->getImage()->setVisible(false);
    }
    bitmap_->removeFromParent();
    pauseMove();
    if (fader_) fader_->stop(false, true);
    setAlpha(1);
    showBurst(scaleOf(getVesk()));
    if (sounds().pop) sounds().pop->play(this);
    popTimer_ = make<Timer>(100, int(getItems().size()), Listener(this, &Bubble::onPopTimer));
    popTimer_->start();
}

void Bubble::showBurst(double scale) {
    constexpr double kMiddleOfBurst = 54;
    auto burst = ArtLibrary::create<Clip>("VeskBubble_Pop");
    burst->setScale(scale);
    burst->setPosition(side_ / 2 - kMiddleOfBurst * scale, side_ / 2 - kMiddleOfBurst * scale);
    burst->setTouchable(false);
    burst->setFrameScript(burst->totalFrames(), {burst, [clip = burst.get()] {
                                                     clip->stop();
                                                     clip->removeFromParent();
                                                 }});
    addChild(burst);
    burst->gotoAndPlay(1);
}

void Bubble::onPopTimer() {
    constexpr double kUntilAllIsThere = 1200;
    const int count = popTimer_->currentCount();
    getItems()[std::size_t(count - 1)]->start();
    if (count == 1 && sounds().prize) sounds().prize->play(this);
    if (count == int(getItems().size())) Delayer::call(kUntilAllIsThere, {this, &Bubble::leave});
}

void Bubble::leave() {
    removeFromParent();
    dispatchEvent(Event(POPPED));
}

}  // namespace zantalia::bubbler
