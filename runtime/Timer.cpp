#include "runtime/Timer.h"

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace runtime {

static constexpr double kShortestDelay = 10;

Timer::Timer(double delay, int repeatCount, const Listener& onTimer)
    : delay_(std::max(delay, kShortestDelay)), repeatCount_(repeatCount) {
    if (onTimer) addEventListener("timer", onTimer);
}

Timer::~Timer() { stop(); }

void Timer::plan(double time) {
    due_ = time;
    call_ = Loop::get().callAt(time, {this, &Timer::fire});
}

void Timer::start() {
    if (!call_) plan(Clock::now() + delay_);
}

void Timer::stop() {
    if (call_) Loop::get().cancel(call_);
    call_ = 0;
}

void Timer::hurry() {
    if (!call_) return;
    stop();
    plan(Clock::now());
}

void Timer::reset() {
    stop();
    count_ = 0;
}

void Timer::setRepeatCount(int count) {
    repeatCount_ = count;
    if (repeatCount_ > 0 && count_ >= repeatCount_) stop();
}

void Timer::setDelay(double milliseconds) {
    delay_ = std::max(milliseconds, kShortestDelay);
    if (!call_) return;
    stop();
    start();
}

void Timer::fire() {
    // Keeps its beat, but doesn't make up for what a long pause left out.
    plan(std::max(due_ + delay_, Clock::now()));
    ++count_;
    dispatchEvent(Event("timer"));
    if (repeatCount_ > 0 && count_ >= repeatCount_) {
        stop();
        dispatchEvent(Event("timerComplete"));
    }
}

}  // namespace runtime
