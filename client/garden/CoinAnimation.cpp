#include "client/garden/CoinAnimation.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

static constexpr double kSway = 40, kFadesFrom = 500;
static constexpr std::uint32_t kCoinText = 16768812;

CoinParticle::CoinParticle(double x, double y, double scale, int amount)
    : m_rise(0.05 + Chance::part() * 0.06),
      m_drift(-0.02 + Chance::part() * 0.04),
      m_angle(Chance::part() * std::numbers::pi) {
    setTouchable(false);
    const Ref<DisplayObject> coin = addChild(ArtLibrary::create("Coin_Med"));
    coin->setScale(scale);
    if (amount > 0) {
        const auto text = addChild(TextHelper::buildDialogText(
            FS("x " + std::to_string(amount)), TextHelper::setFormat(28, "FFF_LT65Bold", kCoinText)));
        text->setPosition(coin->width() + 3, (coin->height() - text->height()) / 2);
    }
    m_start = {x - width() / 2, y - height() / 2};
    update(0);
}

void CoinParticle::update(double t) {
    setPosition(
        m_start.x + kSway * std::sin(m_angle + std::numbers::pi * t / 2000) + t * m_drift, m_start.y - t * m_rise);
    if (t < kFadesFrom) return;
    setAlpha(std::max(0.0, (kDuration - t) / 2000));
    if (alpha() == 0) removeFromParent();
}

CoinAnimation::CoinAnimation(Ref<Container> parent, int amount)
    : m_coin(make<CoinParticle>(int(-25 + 40 * Chance::part()), -50, 1.25 / parent->scaleX(), amount)),
      m_parent(std::move(parent)) {}

void CoinAnimation::start() {
    m_self = this;
    m_began = Clock::now();
    m_parent->addChild(m_coin);
    EnterFrameHelper::addListener({this, &CoinAnimation::onFrame});
}

void CoinAnimation::onFrame() {
    const double t = Clock::now() - m_began;
    m_coin->update(t);
    if (t <= CoinParticle::kDuration) return;
    EnterFrameHelper::removeListener({this, &CoinAnimation::onFrame});
    const Ref<CoinAnimation> keep = std::exchange(m_self, nullptr);
}

}  // namespace zantalia
