#include "client/ui/ShellAddCoinsAnimation.h"

#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

constexpr Point kPurse{648, 8};

static Weak<DisplayObject>& coinTarget() {
    static Weak<DisplayObject> target;
    return target;
}

void ShellAddCoinsAnimation::setTarget(DisplayObject* target) { coinTarget() = Weak<DisplayObject>(target); }

static Point purse() {
    Ref<DisplayObject> target = coinTarget().lock();
    if (!target) return kPurse;
    return SpriteStage2d::mapCoordToGlobal(target.get(), {0, 0}) + Point{target->width() / 2, target->height() / 2};
}

Ref<ShellAddCoinsAnimation> ShellAddCoinsAnimation::start(
    Point ptStart, int coins, double durationMillis, Path path, double pctSpeedBoost, double dtickPerCoin,
    double pctAmplitude, double dyPathBend, std::optional<Point> ptEndOverride) {
    return make<ShellAddCoinsAnimation>(
        ptStart, coins, durationMillis, path, pctSpeedBoost, dtickPerCoin, pctAmplitude, dyPathBend, ptEndOverride);
}

ShellAddCoinsAnimation::ShellAddCoinsAnimation(
    Point ptStart, int coins, double durationMillis, Path path, double pctSpeedBoost, double dtickPerCoin,
    double pctAmplitude, double dyPathBend, std::optional<Point> ptEndOverride)
    : self_(this),
      holder_(stage2d()->addChild(make<Sprite>())),
      way_(ptEndOverride.value_or(purse()) - ptStart),
      left_(coins),
      path_(path),
      speed_(pctSpeedBoost == 0 ? 1 : pctSpeedBoost),
      gap_(dtickPerCoin),
      amplitude_(pctAmplitude),
      bend_(dyPathBend),
      end_(Clock::now() + durationMillis) {
    holder_->setPosition(ptStart.x, ptStart.y);
    holder_->setMouseEnabled(false);
    holder_->setMouseChildren(false);
    EnterFrameHelper::addListener({this, &ShellAddCoinsAnimation::tick});
}

void ShellAddCoinsAnimation::stop() { end_ = Clock::now(); }

void ShellAddCoinsAnimation::tick() {
    double now = Clock::now();
    if (now >= next_ && now < end_ && holder_->stage()) startCoin(now);
    std::erase_if(coins_, [&](CoinParticle& coin) { return !update(coin, now); });
    if (!coins_.empty()) return;
    EnterFrameHelper::removeListener({this, &ShellAddCoinsAnimation::tick});
    holder_->removeFromParent();
    Ref<ShellAddCoinsAnimation> last = std::exchange(self_, nullptr);
}

void ShellAddCoinsAnimation::startCoin(double now) {
    CoinParticle coin;
    coin.picture = holder_->addChild(ArtLibrary::create("Coin_Big"));
    coin.picture->setVisible(false);
    coin.size = {coin.picture->width(), coin.picture->height()};
    coin.start = now;
    coin.flight = std::max(std::trunc(way_.length() * (path_ == kPathLinear ? 5 : 10) / speed_), 1.0);
    const bool fRandom = path_ == kPathSineRandom;
    coin.amplitude = path_ == kPathLinear ? 0 : (fRandom ? Chance::between(-50, 50) : 40) * amplitude_;
    coin.phase = fRandom ? Chance::between(0, 2 * std::numbers::pi) : 0;
    coins_.push_back(coin);
    next_ = now + gap_;
    if (--left_ <= 0) end_ = now;
}

bool ShellAddCoinsAnimation::update(CoinParticle& coin, double now) const {
    double share = (now - coin.start) / coin.flight;
    if (share > 1) {
        coin.picture->removeFromParent();
        return false;
    }
    using std::numbers::pi;
    double along = way_.length() * share;
    double beside =
        coin.amplitude * (std::sin(coin.phase + 2 * pi * share) - std::sin(coin.phase)) + std::sin(pi * share) * bend_;
    Point at = Matrix::rotation(std::atan2(way_.y, way_.x)) * Point{along, beside};
    double scale = 1 - 0.75 * share;
    coin.picture->setVisible(true);
    coin.picture->setPosition(
        at.x - coin.size.x * coin.picture->scaleX() / 2, at.y - coin.size.y * coin.picture->scaleY() / 2);
    coin.picture->setScale(scale);
    return true;
}

}  // namespace zantalia
