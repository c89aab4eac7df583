#pragma once
#include <cstdint>

#include "runtime/Clock.h"

namespace localworld {

// Dates are milliseconds: until = runtime::Clock::date() + 5 * kDays.
inline constexpr std::int64_t kMinutes = 60000, kHours = 60 * kMinutes, kDays = 24 * kHours, kWeeks = 7 * kDays;

// When the present day began.
inline std::int64_t dayBegan() {
    return runtime::Clock::date() / kDays * kDays;
}

}  // namespace localworld
