#pragma once
#include "runtime/EventDispatcher.h"

namespace runtime {

// Raises "timer" again and again, and "timerComplete" after the last time. It works only while somebody holds it.
class Timer : public EventDispatcher {
public:
    // `repeatCount` 0 goes on without end. The listener, when given, hears "timer".
    explicit Timer(double delay, int repeatCount = 0, const Listener& onTimer = nullptr);
    ~Timer() override;

    void start();
    // Keeps the count, so that start() goes on with it.
    void stop();
    // A running timer raises its next event at once, and keeps its beat from there.
    void hurry();
    // Stops and sets the count to 0.
    void reset();

    bool isRunning() const { return call_ != 0; }
    int currentCount() const { return count_; }
    int repeatCount() const { return repeatCount_; }
    void setRepeatCount(int count);
    // Milliseconds, 10 at least. A running timer begins its delay anew.
    double delay() const { return delay_; }
    void setDelay(double milliseconds);

private:
    void fire();
    void plan(double time);

    double delay_;
    int repeatCount_;
    int count_ = 0;
    double due_ = 0;
    std::uint64_t call_ = 0;
};

}  // namespace runtime
