#pragma once
#include <string>

#include "client/core/tweening/Easing.h"
#include "client/core/tweening/Steps.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Moves one property of a display object: "x", "alpha", "scaleX" ... Raises "change" at each step and "complete". It
// lives by itself while it runs; when the object goes, it ends silently.
class TweenHelper : public runtime::EventDispatcher, public Stepping {
public:
    using Function = runtime::Callback<void()>;

    TweenHelper(const Ref<runtime::DisplayObject>& target, std::string property, double start, double end,
                double duration, EasingFunction easing = nullptr);

    // For the next run.
    void setRange(double start, double end);
    void setStart(double value) { start_ = value; }
    void setEnd(double value) { end_ = value; }
    void setDuration(double duration) { duration_ = duration; }
    void setEasingFunction(EasingFunction easing);

    // A run under way is first ended as by stop(). Without delay the property takes the start value now.
    TweenHelper* start(double delay = 0, bool removeOnComplete = false, Function onComplete = nullptr,
                       bool fDisposeOnComplete = false);
    // Goes to the end, or leaves the property where it is. The completion function is called unless suppressed.
    void stop(bool gotoEnd = true, bool fSuppressComplete = false, bool fDispose = false);
    void pause();
    void resume();
    bool isRunning() const { return fRunning_; }
    void dispose();

    static double linearEasing(double t, double b, double c, double d) { return Easing::linear(t, b, c, d); }

    bool step(double now) override;

private:
    void finish(bool gotoEnd, bool fSuppressComplete);

    runtime::Weak<runtime::DisplayObject> target_;
    std::string property_;
    double start_, end_, duration_;
    EasingFunction easing_;

    bool fRunning_ = false;
    double delay_ = 0;  // still to wait
    double elapsed_ = 0;
    double last_ = 0;
    bool fRemove_ = false;
    bool fDispose_ = false;
    Function complete_;
};

}  // namespace zantalia
