#pragma once
#include <algorithm>
#include <chrono>
#include <cstdint>
#include <vector>

#include "client/core/time/Time.h"
#include "runtime/Clock.h"

namespace localworld {

// Dates are milliseconds: until = runtime::Clock::date() + 5 * kDays. A clock that was ahead for an evening has left
// some that are still to come: nobody waits for longer than usual because of them.
using zantalia::kMinutes, zantalia::kHours, zantalia::kDays, zantalia::kWeeks;
inline constexpr std::int64_t kMonths = 30 * kDays;  // of memberships

// What comes once a day keeps the number of the one on which it last came.
using zantalia::beginOf, zantalia::dayOf;
inline std::int64_t dayNow() { return dayOf(runtime::Clock::date()); }
// Counts all weeks, which begin with a Thursday.
inline std::int64_t weekNow() { return dayNow() / 7; }
inline std::int64_t beginOfWeek(std::int64_t week) { return beginOf(7 * week); }

// When the present day began.
inline std::int64_t dayBegan() { return beginOf(dayNow()); }

// Of so many things those whose turn it is today, or on another day: a few each day, one after the other.
inline std::vector<std::size_t> turnsOfToday(std::size_t all, std::size_t aDay, std::int64_t day = dayBegan()) {
    const std::size_t first = std::size_t(dayOf(day)) * aDay;
    std::vector<std::size_t> turns;
    for (std::size_t i = 0; i < std::min(aDay, all); ++i) turns.push_back((first + i) % all);
    return turns;
}

inline std::chrono::year_month_day calendarDay() { return std::chrono::sys_days(std::chrono::days(dayNow())); }
inline std::int64_t yearBegan(int year) {
    return std::chrono::sys_days(std::chrono::year(year) / 1 / 1).time_since_epoch().count() * kDays;
}
inline int dayOfMonth() { return int(unsigned(calendarDay().day())); }
// Counts all months.
inline int monthNow() { return int(calendarDay().year()) * 12 + int(unsigned(calendarDay().month())); }

}  // namespace localworld
