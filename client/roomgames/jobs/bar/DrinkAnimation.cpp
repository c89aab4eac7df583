#include "client/roomgames/jobs/bar/DrinkAnimation.h"

#include "client/core/tweening/Tweener.h"
#include "runtime/Clock.h"

namespace zantalia {

static constexpr double accel = -0.005, kFlight = 500;

DrinkAnimation::DrinkAnimation(Ref<RoomObject3D> drink, const Position& from, const Position& to,
                               const runtime::Callback<void()>& onRest)
    : drink_(std::move(drink)), from_(from), to_(to), onRest_(onRest) {
    constexpr double kDelay = 200, kFills = 500;
    velocity_ = {(to.a - from.a) / kFlight, (to.b - from.b) / kFlight,
                 (to.c - from.c - accel * kFlight * kFlight / 2) / kFlight};
    drink_->setPosition(from);
    drink_->setVisible(false);
    waiting_ = Delayer::call(
        kDelay, {this, [this] {
                     drink_->setVisible(true);
                     Tweener::mk(nullptr, drink_->childAt(0), kFills)->tweenFromTo("alpha", 0, 1)->start();
                     waiting_ = Delayer::call(kFills + 100, {this, &DrinkAnimation::fly});
                 }});
}

DrinkAnimation::~DrinkAnimation() {
    if (waiting_) waiting_->cancel();
}

void DrinkAnimation::fly() {
    start_ = runtime::Clock::now();
    drink_->listen("enterFrame", this, &DrinkAnimation::onFrame);
}

void DrinkAnimation::onFrame() {
    constexpr double kLastBounce = 0.1;
    const Ref<DrinkAnimation> keep(this);
    const double t = runtime::Clock::now() - start_;
    Position now(from_.a + velocity_.a * t, from_.b + velocity_.b * t, from_.c + velocity_.c * t + accel * t * t / 2);
    if (now.c <= to_.c && now.b <= to_.b) {
        now = to_;
        if (velocity_.c < kLastBounce) {
            end();
        } else {
            from_ = to_;
            velocity_ = {0, 0, velocity_.c / 2};
            start_ = runtime::Clock::now();
        }
    }
    drink_->setPosition(now);
}

void DrinkAnimation::end() {
    drink_->removeEventListener("enterFrame", {this, &DrinkAnimation::onFrame});
    onRest_();
}

}  // namespace zantalia
