#include "client/core/tweening/ValueTween.h"

#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

ValueTween::ValueTween(Function onTweenUpdate, Function onTweenEnd, double start, double end, double duration)
    : onUpdate_(std::move(onTweenUpdate)),
      onEnd_(std::move(onTweenEnd)),
      start_(start),
      end_(end),
      duration_(duration),
      value_(start),
      last_(Clock::now()) {
    Steps::start(this);
}

void ValueTween::stop() { Steps::stop(this); }

void ValueTween::pause() { Steps::stop(this); }

void ValueTween::resume() {
    last_ = Clock::now();
    Steps::start(this);
}

void ValueTween::reverse() {
    end_ = std::exchange(start_, value_);
    duration_ = std::exchange(elapsed_, 0);
}

bool ValueTween::step(double now) {
    elapsed_ += now - std::exchange(last_, now);
    bool fEnds = elapsed_ + Steps::rounding >= duration_;
    value_ = fEnds ? end_ : easing_(elapsed_, start_, end_ - start_, duration_);
    if (!fEnds) {
        onUpdate_(value_);
        return true;
    }
    Steps::stop(this);
    onEnd_(value_);
    return false;
}

}  // namespace zantalia
