#include "runtime/Clock.h"

#include <chrono>

#include "runtime/Chance.h"

namespace runtime {

using std::chrono::duration;
using std::chrono::steady_clock;
using std::chrono::system_clock;

static const steady_clock::time_point programStart = steady_clock::now();
static bool fTest = false;
static double testNow = 0;
static std::int64_t testStart = 0;
static constexpr double kTestStart = 600000;  // the same, however long a program takes until its test begins

double Clock::now() {
    return fTest ? testNow : duration<double, std::milli>(steady_clock::now() - programStart).count();
}

std::int64_t Clock::date() {
    if (fTest) return testStart + std::int64_t(testNow);
    return std::chrono::duration_cast<std::chrono::milliseconds>(system_clock::now().time_since_epoch()).count();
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
