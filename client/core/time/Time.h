#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace zantalia {

// Milliseconds since 1970, as Clock::date() gives them.
using Date = std::int64_t;

// Lengths of time, in milliseconds: now + 5 * kMinutes.
inline constexpr Date kMinutes = 60000, kHours = 60 * kMinutes, kDays = 24 * kHours, kWeeks = 7 * kDays;

// Counts all days. For what comes once a day, in the program as in the local world, they begin at midnight UTC: at the
// same moment for everybody.
constexpr Date dayOf(Date date) { return date / kDays; }
constexpr Date beginOf(Date day) { return day * kDays; }

// Dates in words, by the device's calendar.
class Time {
public:
    // Below 0, 0 or above 0 as the day of A lies before, on or after that of B.
    static int compareDays(Date dateA, Date dateB);
    static int getMonthsBetween(Date dateA, Date dateB);  // whole ones
    // Without a pattern, in the locale's. "MMM D, YYYY 'at' L:NN A"
    static std::string formatDate(std::optional<Date> date, std::optional<std::string> pattern = std::nullopt);
    static std::string formatTime(std::optional<Date> date, std::optional<std::string> pattern = std::nullopt);
    static std::string formatTimeLeft(double milliseconds, bool fPrecise = true, bool fShowSeconds = true);
};

}  // namespace zantalia
