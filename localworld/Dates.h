#pragma once
#include <chrono>
#include <cstdint>

#include "runtime/Clock.h"

namespace localworld {

// Dates are milliseconds: until = runtime::Clock::date() + 5 * kDays.
inline constexpr std::int64_t kMinutes = 60000, kHours = 60 * kMinutes, kDays = 24 * kHours, kWeeks = 7 * kDays;
inline constexpr std::int64_t kMonths = 30 * kDays;  // of memberships

// When the present day began.
inline std::int64_t dayBegan() { return runtime::Clock::date() / kDays * kDays; }

inline std::chrono::year_month_day calendarDay() {
    return std::chrono::floor<std::chrono::days>(
        std::chrono::sys_time<std::chrono::milliseconds>(std::chrono::milliseconds(runtime::Clock::date())));
}
inline int dayOfMonth() { return int(unsigned(calendarDay().day())); }
// Counts all months.
inline int monthNow() { return int(calendarDay().year()) * 12 + int(unsigned(calendarDay().month())); }

}  // namespace localworld
