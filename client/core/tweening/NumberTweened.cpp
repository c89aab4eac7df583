#include "client/core/tweening/NumberTweened.h"

#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::Event;

NumberTweenedBase::NumberTweenedBase(double value, Function onChange, Function onChangeComplete,
                                     double dtickMinimumTimePerUpdate)
    : value_(value),
      shown_(value),
      change_(std::move(onChange)),
      changeComplete_(std::move(onChangeComplete)),
      least_(dtickMinimumTimePerUpdate) {}

double NumberTweenedBase::timeLeft() const {
    return Steps::isRunning(this) ? std::max(startTime_ + duration_ - Clock::now(), 0.0) : 0;
}

void NumberTweenedBase::_addValue(double dvalue, double dtickTween) {
    NumberTweenedBase::setValue(value_ + dvalue, dtickTween + timeLeft());
}

void NumberTweenedBase::setValue(double value, double duration) {
    runtime::Ref<NumberTweenedBase> keep(this);
    bool fMoves = std::exchange(value_, value) != value;
    if (duration > 0) {
        start_ = shown_;
        startTime_ = lastUpdate_ = Clock::now();
        duration_ = duration;
        Steps::start(this);
        if (fMoves) dispatchEvent(Event("change"));
        return;
    }
    Steps::stop(this);
    fMoves = fMoves || shown_ != value;
    shown_ = value;
    change_(value);
    if (fMoves) dispatchEvent(Event("change"));
    complete();
}

void NumberTweenedBase::show(double value) {
    shown_ = value;
    change_(value);
    dispatchEvent(Event("change"));
}

void NumberTweenedBase::complete() {
    changeComplete_(shown_);
    dispatchEvent(Event("complete"));
}

bool NumberTweenedBase::step(double now) {
    double passed = now - startTime_;
    if (passed + Steps::rounding >= duration_) {
        Steps::stop(this);
        show(value_);
        // A listener may have sent it on to another value.
        if (!Steps::isRunning(this)) complete();
        return Steps::isRunning(this);
    }
    if (now - lastUpdate_ + Steps::rounding >= least_) {
        lastUpdate_ = now;
        show(start_ + (value_ - start_) * passed / duration_);
    }
    return Steps::isRunning(this);
}

}  // namespace zantalia
