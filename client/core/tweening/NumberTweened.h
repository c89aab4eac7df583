#pragma once
#include "client/core/tweening/Steps.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

// A number with a target (`value`) and a shown value that moves there steadily: coins, counters, scores. Raises
// "change" and "complete".
class NumberTweenedBase : public runtime::EventDispatcher, public Stepping {
public:
    using Function = runtime::Callback<void(double)>;

    explicit NumberTweenedBase(double value = 0, Function onChange = nullptr, Function onChangeComplete = nullptr,
                               double dtickMinimumTimePerUpdate = 0);

    double value() const { return value_; }
    double valueTweening() const { return shown_; }
    virtual void setValue(double value, double duration = 0);

    bool step(double now) override;

protected:
    // The time that a movement under way still had is added.
    void _addValue(double dvalue, double dtickTween = 0);
    void complete();

private:
    void show(double value);
    double timeLeft() const;

    double value_;
    double shown_;
    Function change_, changeComplete_;
    double least_;  // ms between shown updates
    double start_ = 0, startTime_ = 0, duration_ = 0, lastUpdate_ = 0;
};

class NumberTweened : public NumberTweenedBase {
public:
    using NumberTweenedBase::NumberTweenedBase;
    void addValue(double amount, double duration = 0) { _addValue(amount, duration); }
};

}  // namespace zantalia
