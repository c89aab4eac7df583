/*
 * Flies a picture along an arc that is worked out afresh from the time since launch, so uneven
 * frames don't bend the path. init must run before the first update, as it sets the start point
 * and times. Each update then scales, fades and places the picture, and lets go of it once its
 * time is up or it has become invisible. The confetti draws its throw at random before it hands
 * over to the common init, and brings its own end forward once it has fallen.
 */
#include "client/roomgames/races/ThrowParticle.h"

#include <algorithm>
#include <numbers>

#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Chance;
using runtime::Clock;

void ThrowParticle::init(Point start, double duration) {
    start_ = start;
    startTime_ = Clock::now();
    // Without a duration endTime_ stays 0 in a new particle, and then neither the fade nor the
    // time limit applies.
    if (duration > 0) endTime_ = startTime_ + duration;
    particle_->setPosition(start.x, start.y);
    if (scaleFrom_ != 0) particle_->setScale(scaleFrom_);
}

void ThrowParticle::update(double curtime) {
    if (!particle_) return;
    const double time = curtime - startTime_;
    updateScale(time);
    updateAlpha(curtime);
    updatePosition(time);
    if ((endTime_ && curtime >= endTime_) || particle_->alpha() <= 0) remove();
}

Point ThrowParticle::getVelocity(double curtime) const {
    return {velocity_.x, velocity_.y + accelY_ * (curtime - startTime_)};
}

void ThrowParticle::remove() {
    if (particle_) particle_->removeFromParent();
    particle_ = nullptr;
}

void ThrowParticle::updatePosition(double time) {
    particle_->setPosition(start_.x + time * velocity_.x, start_.y + time * velocity_.y + accelY_ * 0.5 * time * time);
}

void ThrowParticle::updateAlpha(double curtime) {
    if (!endTime_ || curtime <= endTime_ - fadeTime_) return;
    // With 75 of the 150 milliseconds left this gives 0.5. The outer minimum keeps a picture that
    // is already fainter from brightening.
    particle_->setAlpha(std::min(particle_->alpha(), std::max(0.0, (endTime_ - curtime) / fadeTime_)));
}

void ThrowParticle::updateScale(double time) {
    if (scaleTo_ == 0 || particle_->scaleX() == scaleTo_) return;
    particle_->setScale(scaleFrom_ + (scaleTo_ - scaleFrom_) * std::min(1.0, time / scaleTime_));
}

static Ref<runtime::Sprite> makeSnippet() {
    static constexpr std::uint32_t kColors[] = {
        0xF80018, 0xFBCC1B, 0x28DE0D, 0x2155FC, 0xFFFFFF, 0xA300FD, 0xBA5C13, 0x47A8C9, 0x5500C6};
    auto snippet = runtime::make<runtime::Sprite>();
    snippet->graphics().beginFill(Chance::oneOf(kColors));
    snippet->graphics().drawRect(-3, -4, 6, 8);
    snippet->graphics().endFill();
    return snippet;
}

ConfettiParticle::ConfettiParticle() : ThrowParticle(makeSnippet()) {}

void ConfettiParticle::init(Point start, double duration) {
    particle_->setRotation(360 * Chance::part());
    const double angle = (60 + 60 * Chance::part()) * std::numbers::pi / 180,
                 speed = std::trunc(-60 - 90 * Chance::part());
    // The negative speed throws it upward, as y grows downward. At 90 degrees and speed -80 it
    // rises at 0.44 pixels a millisecond and turns after 440 milliseconds.
    velocity_ = {0.25 * speed * std::cos(angle) / 160, 0.44 * speed * std::sin(angle) / 80};
    accelY_ = 0.001;
    ThrowParticle::init(start, duration);
}

void ConfettiParticle::update(double curtime) {
    constexpr double kStaysDown = 100;
    // Once below its start it gets 100 milliseconds more. On later frames less than that is left,
    // so the end isn't put off again.
    if (particle_ && particle_->y() > start_.y && endTime_ - curtime > kStaysDown) endTime_ = curtime + kStaysDown;
    ThrowParticle::update(curtime);
}

}  // namespace zantalia
