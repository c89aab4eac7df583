#pragma once
#include <map>
#include <optional>
#include <string>

#include "client/core/object_cleanup/Autoclean.h"
#include "client/core/tweening/Easing.h"
#include "client/core/tweening/Steps.h"
#include "runtime/Callback.h"

namespace zantalia {

class TweenerGroup;

// Moves named properties of an object, owned by a disposal scope:
//     Tweener::mk(this, image, 200)->tweenFromTo("alpha", 0, 1)->setComplete({this, &Foo::shown})->start();
// When it has ended it disposes itself; disposing it ends it without a call.
class Tweener : public Shared, public Disposable, public Stepping {
public:
    using Function = runtime::Callback<void(Tweener&)>;

    static Ref<Tweener> mk(Autocleaner* autocleaner, Shared* objectTarget, double dtickDuration,
                           EasingFunction easing = nullptr);

    Ref<Tweener> tweenTo(std::string fieldname, double valueEnd);
    Ref<Tweener> tweenFrom(std::string fieldname, double valueStart);
    Ref<Tweener> tweenFromTo(std::string fieldname, double valueStart, double valueEnd);
    // A new end while it runs, without a jump.
    Ref<Tweener> updateValue(const std::string& fieldname, double valueEnd, double dtickAdjust = 0);
    Ref<Tweener> setDelay(double dtickStartDelay);
    Ref<Tweener> setPingPong(bool fPingPong);        // there and back
    Ref<Tweener> setCountPlayback(int countRepeat);  // 0: without end
    // For objects that are no display objects, or fields that they do not know.
    Ref<Tweener> setFunctionGetValue(std::function<double(const std::string&)> getValue);
    Ref<Tweener> setFunctionSetValue(std::function<void(const std::string&, double)> setValue);
    Ref<Tweener> setStart(Function onStart);
    Ref<Tweener> setUpdate(Function onUpdate);
    Ref<Tweener> setComplete(Function onComplete);
    Ref<Tweener> invert();  // swaps start and end
    // With the flag the start values are written now, before a delay has run out.
    Ref<Tweener> start(bool fAssignStartValueNow = true);

    Shared* objectTarget() const { return target_.get(); }
    double pct() const { return pct_; }
    bool fStarted() const { return fStarted_; }
    bool fPaused() const { return fPaused_; }
    void setFPaused(bool fPaused);
    bool fReverse() const { return fReverse_; }
    bool fPingPong() const { return fPingPong_; }
    int countPlayback() const { return countPlayback_; }
    double dtickStartDelay() const { return delay_; }

    void stop(bool fAssignEndValues = false);
    void adjustTimeRemaining(double dtickAdjust);
    void reverse();  // heads back from where it is
    void dispose() override;

    bool step(double now) override;

    Tweener(Autocleaner* autocleaner, Shared* objectTarget, double dtickDuration, EasingFunction easing);

private:
    friend class TweenerGroup;
    struct Field {
        std::optional<double> start, end;
    };
    double read(const std::string& fieldname) const;
    void write(const std::string& fieldname, double value);
    void writeAll();
    double eased() const;
    void run();
    bool ended();

    AutocleanPlace place_;
    runtime::Weak<Shared> target_;
    double duration_;
    EasingFunction easing_;
    std::map<std::string, Field> fields_;
    std::function<double(const std::string&)> get_;
    std::function<void(const std::string&, double)> set_;
    Function start_, update_, complete_;
    TweenerGroup* group_ = nullptr;

    double delay_ = 0, waited_ = 0, pct_ = 0, last_ = 0;
    int countPlayback_ = 1, played_ = 0;
    bool fStarted_ = false, fPaused_ = false, fReverse_ = false, fPingPong_ = false, fDisposed_ = false;
};

// Several tweens with one duration, one easing and one end.
class TweenerGroup : public Shared, public Disposable {
public:
    using Function = runtime::Callback<void(TweenerGroup&)>;

    static Ref<TweenerGroup> mk(Autocleaner* autocleaner, double dtickDurationDefault = -1,
                                EasingFunction easingDefault = nullptr);

    // A tween of the group, to be set up; it starts with the group.
    Ref<Tweener> add(Shared* objectTarget, double dtickDuration = -1, EasingFunction easing = nullptr);
    Ref<TweenerGroup> addTweener(const Ref<Tweener>& tweener);
    Ref<TweenerGroup> setComplete(Function onComplete);
    Ref<TweenerGroup> setDelay(double dtickStartDelay);
    void start(bool fAssignStartValueNow = true);
    void stop(bool fAssignEndValues = false);
    void invert();
    void reverse();
    void setFPaused(bool fPaused);
    int ctweenerInGroup() const { return int(tweeners_.size()); }
    void dispose() override;

    TweenerGroup(Autocleaner* autocleaner, double dtickDurationDefault, EasingFunction easingDefault);
    ~TweenerGroup() override;

private:
    friend class Tweener;
    void notifyStop();
    void notifyDispose(Tweener* tweener);

    AutocleanPlace place_;
    double duration_;
    EasingFunction easing_;
    std::vector<Ref<Tweener>> tweeners_;
    Function complete_;
    double delay_ = 0;
    bool fDisposed_ = false;
    Ref<TweenerGroup> self_;  // while it runs
};

}  // namespace zantalia
