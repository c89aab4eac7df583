#include "client/payment/DateUtils.h"

#include <chrono>
#include <cstdio>

#include "client/core/time/Time.h"

namespace zantalia {

std::optional<std::int64_t> DateUtils::getDateFromStringFormat(const std::string& text) {
    int year = 0;
    unsigned month = 0, day = 0;
    int hours = 0, minutes = 0;
    double seconds = 0;
    if (std::sscanf(text.c_str(), "%d-%u-%u %d:%d:%lf", &year, &month, &day, &hours, &minutes, &seconds) != 6)
        return {};
    const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok()) return {};
    const std::int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
    return days * kDays + hours * kHours + minutes * kMinutes + std::int64_t(seconds * 1000);
}

TimeLeft DateUtils::getDaysHoursMinutesSecondsFromMilliseconds(std::int64_t milliseconds) {
    return {.days = int(milliseconds / kDays),
            .hours = int(milliseconds / kHours % 24),
            .minutes = int(milliseconds / kMinutes % 60),
            .seconds = int(milliseconds / 1000 % 60)};
}

}  // namespace zantalia
