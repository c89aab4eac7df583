#include "client/avatar/PersonView.h"

#include <algorithm>
#include <cmath>

#include "runtime/Clock.h"

namespace zantalia {

void PersonView::setAngle(double angle) {
    angle = PersonPartView::normalizeAngle(angle);
    fSet_ = fSet_ || angle != angle_;
    angle_ = target_ = angle;
    left_ = 0;
}

void PersonView::rotateTo(double angle, double rate, bool fShortestPath) {
    target_ = PersonPartView::normalizeAngle(angle);
    left_ = fShortestPath ? std::remainder(target_ - angle_, PersonPartView::TWOPI)
                          : PersonPartView::normalizeAngle(target_ - angle_);
    rate_ = std::abs(rate);
    time_ = runtime::Clock::now();
}

bool PersonView::update(double time) {
    if (left_ == 0) return std::exchange(fSet_, false);
    const double step = rate_ * std::max(time - std::exchange(time_, time), 0.0) / 1000;
    if (step >= std::abs(left_)) {
        angle_ = target_;
        left_ = 0;
        return true;
    }
    const double turn = std::copysign(step, left_);
    left_ -= turn;
    angle_ = PersonPartView::normalizeAngle(angle_ + turn);
    return step > 0;
}

// --- height ---

double PersonOffset::current() const {
    const double f = duration_ > 0 ? std::clamp((runtime::Clock::now() - start_) / duration_, 0.0, 1.0) : 1;
    return from_ + (to_ - from_) * f;
}

void PersonOffset::setOffset(double height, double duration) {
    from_ = current();
    to_ = height;
    start_ = runtime::Clock::now();
    duration_ = duration;
}

bool PersonOffset::update(const Position& base, Position& adjusted) {
    const Position now(base.a, base.b, base.c + current() + shoes_);
    return std::exchange(adjusted, now) != now;
}

}  // namespace zantalia
