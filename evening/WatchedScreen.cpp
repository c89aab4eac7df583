#include "evening/WatchedScreen.h"

#include <ctime>
#include <utility>

#include "runtime/Loop.h"

namespace {

double workedFor() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

}  // namespace

void WatchedScreen::connect() {
    Screen::connect();
    const auto lap = [this] {
        const double now = workedFor();
        return now - std::exchange(since_, now);
    };
    runtime::Loop::Display display;
    display.input = [this, lap] {
        lap();
        turn_ = {};
    };
    display.frame = [this, lap] {
        turn_.news = lap();
        runtime::DisplayObject::tickAll();
        turn_.tick = lap();
        drawAhead();  // keeps to a share of the frame, but not on the test clock
        lap();
    };
    display.draw = [this, lap] {
        (turn_.tick > 0 ? turn_.tick : turn_.news) += lap();
        drawIfDue();
        turn_.draw = lap();
        if (turn_.total() > longest_.total()) longest_ = turn_;
    };
    display.due = [this] { return drawingDue(); };
    runtime::Loop::get().setDisplay(std::move(display));
}

WatchedScreen::Turn WatchedScreen::takeLongest() { return std::exchange(longest_, {}); }
