#include "runtime/Clock.h"

#include <ctime>

namespace runtime {

#ifdef CLOCK_BOOTTIME
static constexpr clockid_t kAlsoAsleep = CLOCK_BOOTTIME;
#else
static constexpr clockid_t kAlsoAsleep = CLOCK_MONOTONIC;
#endif

double Clock::ofDevice() {
    timespec time{};
    clock_gettime(kAlsoAsleep, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

}  // namespace runtime
