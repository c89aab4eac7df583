#pragma once
#include <cstdint>

namespace runtime {

// The one source of time. A test sets it by hand.
class Clock {
public:
    // Milliseconds since the program began; never goes back.
    static double now();
    // Milliseconds since 1970.
    static std::int64_t date();

    // From now on time stands still but for advance(). `date` is the day on which the test begins.
    static void useTestTime(std::int64_t date = 1766426400000);
    static void useRealTime();
    static bool isTestTime();
    static void advance(double milliseconds);

private:
    // Milliseconds of a clock that goes on while the device sleeps, which std::chrono::steady_clock doesn't: an auction
    // ends meanwhile.
    static double ofDevice();
    static const double begun_;
};

}  // namespace runtime
