#include "client/garden/CoinAnimation.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kSway = 40, kFadesFrom = 500;
static constexpr std::uint32_t kCoinText = 16768812;

CoinParticle::CoinParticle(double x, double y, double scale, int amount)
    : rise_(0.05 + Chance::part() * 0.06),
      drift_(-0.02 + Chance::part() * 0.04),
      angle_(Chance::part() * std::numbers::pi) {
    setTouchable(false);
    const Ref<DisplayObject> coin = addChild(ArtLibrary::create("Coin_Med"));
    coin->setScale(scale);
    if (amount > 0) {
        const auto text = addChild(TextHelper::buildDialogText(
            FS("x " + std::to_string(amount)), TextHelper::setFormat(28, Klocalefont::BOLD, kCoinText)));
        text->setPosition(coin->width() + 3, (coin->height() - text->height()) / 2);
    }
    start_ = {x - width() / 2, y - height() / 2};
    update(0);
}

void CoinParticle::update(double t) {
    setPosition(start_.x + kSway * std::sin(angle_ + std::numbers::pi * t / 2000) + t * drift_, start_.y - t * rise_);
    if (t < kFadesFrom) return;
    setAlpha(std::max(0.0, (kDuration - t) / 2000));
    if (alpha() == 0) removeFromParent();
}

CoinAnimation::CoinAnimation(Ref<Container> parent, int amount)
    : coin_(make<CoinParticle>(int(-25 + 40 * Chance::part()), -50, 1.25 / parent->scaleX(), amount)),
      parent_(std::move(parent)) {}

void CoinAnimation::start() {
    self_ = this;
    began_ = Clock::now();
    parent_->addChild(coin_);
    EnterFrameHelper::addListener({this, &CoinAnimation::onFrame});
}

void CoinAnimation::onFrame() {
    const double t = Clock::now() - began_;
    coin_->update(t);
    if (t <= CoinParticle::kDuration) return;
    EnterFrameHelper::removeListener({this, &CoinAnimation::onFrame});
    const Ref<CoinAnimation> keep = std::exchange(self_, nullptr);
}

}  // namespace zantalia
