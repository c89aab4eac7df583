#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace zantalia {

// What is left of a time.
struct TimeLeft {
    int years = 0, months = 0;  // always 0: all days are in `days`
    int days = 0, hours = 0, minutes = 0, seconds = 0;
};

class DateUtils {
public:
    // "2026-12-27 23:59:59.0", in UTC, as milliseconds; none for anything else.
    static std::optional<std::int64_t> getDateFromStringFormat(const std::string& text);
    static TimeLeft getDaysHoursMinutesSecondsFromMilliseconds(std::int64_t milliseconds);
};

}  // namespace zantalia
