#include "runtime/Clock.h"

#include <chrono>

#include "runtime/Chance.h"

namespace runtime {

static bool fTest = false;
static double testNow = 0;
static std::int64_t testStart = 0;
static constexpr double kTestStart = 600000;  // the same, however long a program takes until its test begins

const double Clock::begun_ = ofDevice();

double Clock::now() { return fTest ? testNow : ofDevice() - begun_; }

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
