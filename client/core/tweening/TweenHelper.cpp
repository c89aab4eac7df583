#include "client/core/tweening/TweenHelper.h"

#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::Event;

TweenHelper::TweenHelper(const Ref<runtime::DisplayObject>& target, std::string property, double start, double end,
                         double duration, EasingFunction easing)
    : target_(target), property_(std::move(property)), start_(start), end_(end), duration_(duration) {
    setEasingFunction(std::move(easing));
}

void TweenHelper::setRange(double start, double end) {
    start_ = start;
    end_ = end;
}

void TweenHelper::setEasingFunction(EasingFunction easing) { easing_ = easing ? std::move(easing) : Easing::sineInOut; }

TweenHelper* TweenHelper::start(double delay, bool removeOnComplete, Function onComplete, bool fDisposeOnComplete) {
    stop();
    fRunning_ = true;
    delay_ = std::max(delay, 0.0);
    elapsed_ = 0;
    last_ = Clock::now();
    fRemove_ = removeOnComplete;
    fDispose_ = fDisposeOnComplete;
    complete_ = std::move(onComplete);
    if (delay_ == 0 && target_) target_->set(property_, start_);
    if (delay_ == 0 && duration_ <= 0) {
        finish(true, false);
    } else {
        Steps::start(this);
    }
    return this;
}

void TweenHelper::stop(bool gotoEnd, bool fSuppressComplete, bool fDispose) {
    Ref<TweenHelper> keep(this);
    // A run that still waits is only called off.
    if (fRunning_) finish(gotoEnd && delay_ <= 0, fSuppressComplete);
    if (fDispose) dispose();
}

void TweenHelper::finish(bool gotoEnd, bool fSuppressComplete) {
    Ref<TweenHelper> keep(this);
    fRunning_ = false;
    Steps::stop(this);
    Function complete = std::exchange(complete_, nullptr);
    bool fDispose = gotoEnd && fDispose_;
    if (gotoEnd) {
        if (target_) target_->set(property_, end_);
        dispatchEvent(Event("complete"));
        if (fRemove_ && target_) target_->removeFromParent();
    }
    if (!fSuppressComplete) complete();
    if (fDispose && !fRunning_) dispose();
}

void TweenHelper::pause() { Steps::stop(this); }

void TweenHelper::resume() {
    if (!fRunning_) {
        start();
        return;
    }
    last_ = Clock::now();
    Steps::start(this);
}

void TweenHelper::dispose() {
    Steps::stop(this);
    fRunning_ = false;
    complete_ = nullptr;
    target_ = nullptr;
}

bool TweenHelper::step(double now) {
    if (!target_) {
        fRunning_ = false;
        return false;
    }
    double passed = now - std::exchange(last_, now);
    if (delay_ > 0) {
        delay_ -= passed;
        if (delay_ > Steps::rounding) return true;
        passed = -std::exchange(delay_, 0);
    }
    elapsed_ += passed;
    if (elapsed_ + Steps::rounding >= duration_) {
        finish(true, false);
        return fRunning_;
    }
    target_->set(property_, easing_(elapsed_, start_, end_ - start_, duration_));
    dispatchEvent(Event("change"));
    return fRunning_;
}

}  // namespace zantalia
