#pragma once
#include "runtime/Event.h"

namespace runtime {

// "enterFrame": one frame tick.
class FrameEvent : public Event {
public:
    explicit FrameEvent(double passedTime) : Event("enterFrame"), passedTime_(passedTime) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<FrameEvent>(passedTime_); }

    double passedTime() const { return passedTime_; }  // seconds since the last tick

private:
    double passedTime_;
};

}  // namespace runtime
