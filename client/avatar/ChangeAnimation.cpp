#include "client/avatar/ChangeAnimation.h"

#include <cmath>
#include <numbers>

#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

ChangeAnimation::ChangeAnimation(int height, const std::string&, const std::string&) : height_(height) {
    setMouseEnabled(false);
    setMouseChildren(false);
}

void ChangeAnimation::start(const Callback<void()>& onCovered) {
    onCovered_ = onCovered;
    if (std::exchange(fRunning_, true)) return;
    start_ = Clock::now();
    setTicking(true);
}

// Puffs around the body grow until they meet, then drift apart and fade.
void ChangeAnimation::drawCloud(double part) {
    constexpr int kPuffs = 14;
    const double grown = std::sin(std::min(part * 2, 1.0) * std::numbers::pi / 2), gone = std::max(part * 2 - 1, 0.0);
    Graphics& g = graphics();
    g.clear();
    for (int i = 0; i < kPuffs; ++i) {
        const double turn = i * 2.4, level = double(i) / (kPuffs - 1);
        const double away = height_ * (0.10 + 0.12 * gone) * std::sin(turn);
        const double size = height_ * (0.13 + 0.04 * std::cos(turn * 1.7)) * grown * (1 - 0.35 * gone);
        g.beginFill(i % 3 == 0 ? 0xFFF1DC : i % 3 == 1 ? 0xF3DCF2 : 0xE2D6FA);
        g.drawCircle(away, -height_ * (0.06 + 0.9 * level + 0.08 * gone), size);
        g.endFill();
    }
    setAlpha(1 - gone * gone);
}

void ChangeAnimation::tick() {
    const Ref<ChangeAnimation> keep(this);
    const double part = (Clock::now() - start_) / kDuration;
    drawCloud(std::min(part, 1.0));
    if (part >= 0.5 && onCovered_) Callback<void()>(std::exchange(onCovered_, nullptr))();
    if (part < 1) return;
    fRunning_ = false;
    setTicking(false);
    graphics().clear();
    removeFromParent();
}

}  // namespace zantalia
