#pragma once
#include "client/core/time/Delayer.h"
#include "client/ui/Colors.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A clock whose gold part shrinks with the time left. Raises "update" on each tick, and "timer" once it is over.
class ClockTimer : public runtime::Sprite {
public:
    // A picture, and where on it the gold turns.
    struct Face {
        const char* art;
        runtime::Point middle;
        double radius;
        std::uint32_t nail;  // that it turns on
    };
    static constexpr Face kJobClock = {"JobClock", {65, 70}, 38, Colors::GoldLight},
                          kPlainClock = {"PlainClock", {28, 28}, 15, Colors::PlumLight};

    explicit ClockTimer(const Face& face);
    ~ClockTimer() override { stop(); }

    // All times in milliseconds.
    void start(double duration, double updateInterval = 1000);
    void stop();
    // Takes time off. When nothing is left, it is over at once.
    void decrement(double time);
    bool isRunning() const { return running_; }
    double getTimeLeft() const;  // stays as it was when the clock was stopped

private:
    void planTick();
    void onTick();
    void showTimeLeft();

    const Face face_;
    Ref<runtime::Sprite> gold_;
    bool running_ = false;
    double duration_ = 0, interval_ = 1000;
    double end_ = 0;   // while it runs
    double left_ = 0;  // while it does not
    Ref<Cancellable> next_;
};

}  // namespace zantalia
