#include "client/core/tweening/Tweener.h"

#include "client/core/helpers/Assert.h"
#include "runtime/Clock.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;

Ref<Tweener> Tweener::mk(Autocleaner* autocleaner, Shared* objectTarget, double dtickDuration, EasingFunction easing) {
    return make<Tweener>(autocleaner, objectTarget, dtickDuration, std::move(easing));
}

Tweener::Tweener(Autocleaner* autocleaner, Shared* objectTarget, double dtickDuration, EasingFunction easing)
    : place_(autocleaner, this),
      target_(objectTarget),
      duration_(dtickDuration),
      easing_(easing ? std::move(easing) : Easing::sineInOut) {}

Ref<Tweener> Tweener::tweenTo(std::string fieldname, double valueEnd) {
    fields_[std::move(fieldname)] = {std::nullopt, valueEnd};
    return this;
}
Ref<Tweener> Tweener::tweenFrom(std::string fieldname, double valueStart) {
    fields_[std::move(fieldname)] = {valueStart, std::nullopt};
    return this;
}
Ref<Tweener> Tweener::tweenFromTo(std::string fieldname, double valueStart, double valueEnd) {
    fields_[std::move(fieldname)] = {valueStart, valueEnd};
    return this;
}
Ref<Tweener> Tweener::setDelay(double dtickStartDelay) {
    delay_ = dtickStartDelay;
    return this;
}
Ref<Tweener> Tweener::setPingPong(bool fPingPong) {
    fPingPong_ = fPingPong;
    return this;
}
Ref<Tweener> Tweener::setCountPlayback(int countRepeat) {
    countPlayback_ = countRepeat;
    return this;
}
Ref<Tweener> Tweener::setFunctionGetValue(std::function<double(const std::string&)> getValue) {
    get_ = std::move(getValue);
    return this;
}
Ref<Tweener> Tweener::setFunctionSetValue(std::function<void(const std::string&, double)> setValue) {
    set_ = std::move(setValue);
    return this;
}
Ref<Tweener> Tweener::setStart(Function onStart) {
    start_ = std::move(onStart);
    return this;
}
Ref<Tweener> Tweener::setUpdate(Function onUpdate) {
    update_ = std::move(onUpdate);
    return this;
}
Ref<Tweener> Tweener::setComplete(Function onComplete) {
    complete_ = std::move(onComplete);
    return this;
}

double Tweener::read(const std::string& fieldname) const {
    if (get_) return get_(fieldname);
    auto object = dynamic_cast<runtime::DisplayObject*>(target_.get());
    return object ? object->get(fieldname).value_or(0) : 0;
}

void Tweener::write(const std::string& fieldname, double value) {
    if (set_) return set_(fieldname, value);
    if (auto object = dynamic_cast<runtime::DisplayObject*>(target_.get())) object->set(fieldname, value);
}

double Tweener::eased() const { return pct_ <= 0 ? 0 : pct_ >= 1 ? 1 : easing_(pct_ * duration_, 0, 1, duration_); }

void Tweener::writeAll() {
    double f = eased();
    for (auto& [name, field] : fields_) {
        if (!field.start) field.start = read(name);
        if (!field.end) field.end = read(name);
        write(name, f == 1 ? *field.end : *field.start + (*field.end - *field.start) * f);
    }
}

Ref<Tweener> Tweener::invert() {
    for (auto& [name, field] : fields_) std::swap(field.start, field.end);
    return this;
}

Ref<Tweener> Tweener::updateValue(const std::string& fieldname, double valueEnd, double dtickAdjust) {
    Field& field = fields_[fieldname];
    double f = eased();
    if (fStarted_ && field.start && f < 1) field.start = (read(fieldname) - valueEnd * f) / (1 - f);
    field.end = valueEnd;
    if (dtickAdjust != 0) adjustTimeRemaining(dtickAdjust);
    return this;
}

void Tweener::adjustTimeRemaining(double dtickAdjust) {
    double left = fReverse_ ? pct_ : 1 - pct_;
    if (left > 0) duration_ = std::max(left * duration_ + dtickAdjust, 0.0) / left;
}

Ref<Tweener> Tweener::start(bool fAssignStartValueNow) {
    if (fDisposed_) return this;
    pct_ = fReverse_ ? 1 : 0;
    waited_ = 0;
    played_ = 0;
    last_ = Clock::now();
    if (fAssignStartValueNow) writeAll();
    run();
    return this;
}

void Tweener::run() {
    if (!fPaused_) Steps::start(this);
}

void Tweener::setFPaused(bool fPaused) {
    fPaused_ = fPaused;
    last_ = Clock::now();
    if (fPaused) {
        Steps::stop(this);
    } else if (fStarted_ || waited_ < delay_) {
        run();
    }
}

void Tweener::reverse() {
    fReverse_ = !fReverse_;
    last_ = Clock::now();
    if (fStarted_ && !fDisposed_) run();
}

bool Tweener::step(double now) {
    double passed = now - std::exchange(last_, now);
    if (!target_) {
        dispose();
        return false;
    }
    if (waited_ < delay_) {
        waited_ += passed;
        if (waited_ < delay_) return true;
        passed = waited_ - delay_;
    }
    if (!std::exchange(fStarted_, true)) start_(*this);
    double part = duration_ > 0 ? passed / duration_ : 1;
    pct_ += fReverse_ ? -part : part;
    // Ends on the tick where it is due, whatever rounding left over.
    pct_ = pct_ < 1e-9 ? 0 : pct_ > 1 - 1e-9 ? 1 : pct_;
    writeAll();
    update_(*this);
    bool fArrived = pct_ == (fReverse_ ? 0 : 1);
    return !fDisposed_ && (!fArrived || !ended());
}

// Whether the run is over and not only one of its parts.
bool Tweener::ended() {
    bool fWayBack = fPingPong_ && !fReverse_;
    if (fPingPong_) fReverse_ = !fReverse_;
    if (fWayBack) return false;
    if (++played_ < countPlayback_ || countPlayback_ == 0) {
        if (!fPingPong_) pct_ = fReverse_ ? 1 : 0;
        return false;
    }
    Steps::stop(this);
    complete_(*this);
    if (group_) {
        group_->notifyStop();  // the group may send it back, so it stays
    } else {
        dispose();
    }
    return !Steps::isRunning(this);
}

void Tweener::stop(bool fAssignEndValues) {
    Assert::check(!fDisposed_ || !fAssignEndValues,
                  "Cannot call stop with fAssignEndValues == true after we have been disposed of.");
    if (fDisposed_) return;
    if (fAssignEndValues) {
        pct_ = 1;
        writeAll();
    }
    dispose();
}

void Tweener::dispose() {
    if (std::exchange(fDisposed_, true)) return;
    Ref<Tweener> keep(this);
    Steps::stop(this);
    place_.leave();
    start_ = update_ = complete_ = nullptr;
    if (group_) std::exchange(group_, nullptr)->notifyDispose(this);
}

Ref<TweenerGroup> TweenerGroup::mk(Autocleaner* autocleaner, double dtickDurationDefault,
                                   EasingFunction easingDefault) {
    return make<TweenerGroup>(autocleaner, dtickDurationDefault, std::move(easingDefault));
}

TweenerGroup::TweenerGroup(Autocleaner* autocleaner, double dtickDurationDefault, EasingFunction easingDefault)
    : place_(autocleaner, this), duration_(dtickDurationDefault), easing_(std::move(easingDefault)) {}

TweenerGroup::~TweenerGroup() {
    for (const Ref<Tweener>& tweener : tweeners_) tweener->group_ = nullptr;
}

Ref<Tweener> TweenerGroup::add(Shared* objectTarget, double dtickDuration, EasingFunction easing) {
    auto tweener = Tweener::mk(nullptr, objectTarget, dtickDuration < 0 ? std::max(duration_, 0.0) : dtickDuration,
                               easing ? std::move(easing) : easing_);
    addTweener(tweener);
    return tweener;
}

Ref<TweenerGroup> TweenerGroup::addTweener(const Ref<Tweener>& tweener) {
    tweener->group_ = this;
    tweeners_.push_back(tweener);
    return this;
}

Ref<TweenerGroup> TweenerGroup::setComplete(Function onComplete) {
    complete_ = std::move(onComplete);
    return this;
}

Ref<TweenerGroup> TweenerGroup::setDelay(double dtickStartDelay) {
    delay_ = dtickStartDelay;
    return this;
}

void TweenerGroup::start(bool fAssignStartValueNow) {
    if (fDisposed_ || tweeners_.empty()) return;
    self_ = this;
    for (const Ref<Tweener>& tweener : std::vector(tweeners_)) {
        tweener->setDelay(tweener->dtickStartDelay() + delay_);
        tweener->start(fAssignStartValueNow);
    }
}

void TweenerGroup::invert() {
    for (const Ref<Tweener>& tweener : tweeners_) tweener->invert();
}
void TweenerGroup::reverse() {
    for (const Ref<Tweener>& tweener : std::vector(tweeners_)) tweener->reverse();
}
void TweenerGroup::setFPaused(bool fPaused) {
    for (const Ref<Tweener>& tweener : std::vector(tweeners_)) tweener->setFPaused(fPaused);
}

void TweenerGroup::stop(bool fAssignEndValues) {
    Assert::check(!fDisposed_ || !fAssignEndValues, "Cannot assign end values after we have been disposed of");
    if (fDisposed_) return;
    Ref<TweenerGroup> keep(this);
    for (const Ref<Tweener>& tweener : std::vector(tweeners_)) tweener->stop(fAssignEndValues);
    dispose();
}

void TweenerGroup::notifyStop() {
    bool fMoves = std::any_of(tweeners_.begin(), tweeners_.end(), [](auto& t) { return Steps::isRunning(t.get()); });
    if (fMoves || fDisposed_) return;
    Ref<TweenerGroup> keep(this);
    complete_(*this);
    dispose();
}

void TweenerGroup::notifyDispose(Tweener* tweener) {
    std::erase_if(tweeners_, [&](const Ref<Tweener>& t) { return t == tweener; });
    if (tweeners_.empty()) dispose();
}

void TweenerGroup::dispose() {
    if (std::exchange(fDisposed_, true)) return;
    Ref<TweenerGroup> keep(this);
    self_ = nullptr;
    place_.leave();
    complete_ = nullptr;
    while (!tweeners_.empty()) Ref<Tweener>(tweeners_.back())->dispose();
}

}  // namespace zantalia
