#pragma once
#include "client/core/tweening/Easing.h"
#include "client/core/tweening/Steps.h"
#include "runtime/Callback.h"

namespace zantalia {

// Moves one number, a step each tick, and tells a listener: onTweenUpdate(value) at each step, onTweenEnd(value) once
// with the end value. Starts at once.
class ValueTween : public runtime::Shared, public Stepping {
public:
    using Function = runtime::Callback<void(double)>;

    ValueTween(Function onTweenUpdate, Function onTweenEnd, double start, double end, double duration);
    template <class T>
    ValueTween(T* listener, double start, double end, double duration)
        : ValueTween(Function(listener, &T::onTweenUpdate), Function(listener, &T::onTweenEnd), start, end, duration) {}

    void setEasing(EasingFunction easing) { easing_ = std::move(easing); }
    double value() const { return value_; }
    void stop();  // without a further call
    void pause();
    void resume();
    // Back to the start value from where it is, in the time it has run so far.
    void reverse();

    bool step(double now) override;

private:
    Function onUpdate_, onEnd_;
    double start_, end_, duration_, value_;
    double elapsed_ = 0;
    double last_;  // time of the step before
    EasingFunction easing_ = Easing::sineInOut;
};

}  // namespace zantalia
