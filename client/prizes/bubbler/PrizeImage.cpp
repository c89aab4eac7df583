#include "client/prizes/bubbler/PrizeImage.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Clock.h"
#include "runtime/PixelTools.h"

namespace zantalia::bubbler {

using namespace runtime;

static constexpr double kAccel = 0.0015;  // downwards, in a millisecond

static Ref<DisplayObject> placeholder() {
    constexpr double kRadius = 60;
    auto disc = make<Sprite>();
    DrawUtils::fillCircle(disc->graphics(), 0, 0, kRadius, Colors::White);
    auto mark =
        TextHelper::buildDialogText(FS("?"), TextFormat{.font = "_sans", .size = 80, .color = 0x2255CC, .bold = true});
    mark->setPosition(-mark->width() / 2, -mark->height() / 2);
    disc->addChild(mark);
    return disc;
}

PrizeImage::PrizeImage() : drawn_(addChild(make<Bitmap>())) {
    setPicture(placeholder(), 120);
    setMouseChildren(false);
    // The whole square takes taps.
    DrawUtils::fillRect(graphics(), -kSize / 2, -kSize / 2, kSize, kSize, Colors::White, 0);
}

void PrizeImage::setPicture(const Ref<DisplayObject>& picture, double size) {
    const Rect bounds = picture->localBounds();
    const double scale = size / std::max({bounds.width, bounds.height, 1.0});
    auto pixels = std::make_shared<Pixels>(int(kSize), int(kSize));
    PixelTools::draw(*pixels, *picture,
                     Matrix::translation(kSize / 2, kSize / 2) * Matrix::scaling(scale, scale) *
                         Matrix::translation(-bounds.center().x, -bounds.center().y));
    drawn_->setPixels(pixels);
    drawn_->setPosition(-kSize / 2, -kSize / 2);
}

void PrizeImage::fly(Point from, Point to, double duration) {
    from_ = from;
    to_ = to;
    velX_ = (to.x - from.x) / duration;
    velY_ = (to.y - from.y) / duration - 0.5 * kAccel * duration;
    start_ = Clock::now();
    setScale(0.1);
    setPosition(from.x, from.y);
    setVisible(true);
    setTicking(true);
}

void PrizeImage::tick() {
    const double t = Clock::now() - start_;
    const double y = from_.y + t * velY_ + 0.5 * kAccel * t * t;
    const bool fFalls = velY_ + kAccel * t > 0;
    if (fFalls && y >= to_.y) {
        setTicking(false);
        setScale(kRest);
        setPosition(to_.x, to_.y);
        dispatchEvent(Event("landed"));
        return;
    }
    if (t < 300) setScale(std::min(largest_, 0.1 + 0.4 * t / 300));
    if (t > 600 && t <= 1000) setScale(std::min(largest_, 0.2 + 0.3 * (1000 - t) / 400));
    setPosition(from_.x + t * velX_, y);
}

CoinPrizeImage::CoinPrizeImage() {
    constexpr double kCoin = 165;
    setTouchable(false);
    largest_ = 0.3;
    setPicture(ArtLibrary::create("Coin_Big"), kCoin);
}

}  // namespace zantalia::bubbler
