#include "runtime/Clock.h"

#include <chrono>
#include <ctime>

#include "runtime/Chance.h"

namespace runtime {

// Goes on while the device sleeps, which std::chrono::steady_clock doesn't: an auction ends meanwhile.
static double sinceBoot() {
#ifdef CLOCK_BOOTTIME
    constexpr clockid_t kAlsoAsleep = CLOCK_BOOTTIME;
#else
    constexpr clockid_t kAlsoAsleep = CLOCK_MONOTONIC;
#endif
    timespec time{};
    clock_gettime(kAlsoAsleep, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

static const double programStart = sinceBoot();
static bool fTest = false;
static double testNow = 0;
static std::int64_t testStart = 0;
static constexpr double kTestStart = 600000;  // the same, however long a program takes until its test begins

double Clock::now() { return fTest ? testNow : sinceBoot() - programStart; }

std::int64_t Clock::date() {
    if (fTest) return testStart + std::int64_t(testNow);
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

void Clock::useTestTime(std::int64_t date) {
    testNow = std::max(std::ceil(now()), kTestStart);  // whole numbers add up exactly
    testStart = date - std::int64_t(testNow);
    fTest = true;
    Chance::begin(1);
}

void Clock::useRealTime() { fTest = false; }
bool Clock::isTestTime() { return fTest; }
void Clock::advance(double milliseconds) { testNow += milliseconds > 0 ? milliseconds : 0; }

}  // namespace runtime
