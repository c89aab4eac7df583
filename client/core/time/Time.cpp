#include "client/core/time/Time.h"

#include <ctime>

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"

namespace zantalia {

static std::tm localTime(Date date) {
    std::time_t seconds = std::time_t(date >= 0 ? date / 1000 : (date - 999) / 1000);
    std::tm time{};
    localtime_r(&seconds, &time);
    return time;
}

int Time::compareDays(Date dateA, Date dateB) {
    std::tm a = localTime(dateA), b = localTime(dateB);
    return a.tm_year != b.tm_year ? a.tm_year - b.tm_year : a.tm_yday - b.tm_yday;
}

int Time::getMonthsBetween(Date dateA, Date dateB) {
    std::tm early = localTime(std::min(dateA, dateB)), late = localTime(std::max(dateA, dateB));
    int months = (late.tm_year - early.tm_year) * 12 + late.tm_mon - early.tm_mon;
    return months - (early.tm_mday > late.tm_mday ? 1 : 0);
}

static std::string bundleTextOr(const std::string& key, const std::string& fallback) {
    auto& bundle = GlobalStringResources::bundleGlobal();
    return bundle->hasKey(key) ? bundle->getString(key) : fallback;
}

static std::string monthName(int month) {
    return GlobalStringResources::getString("format.month." + std::to_string(month + 1));
}

// Three letters, or as many as tell it from all others: "juin" and "juillet".
static std::string shortMonthName(int month) {
    const std::string name = monthName(month);
    int letters = 3;
    for (int other = 0; other < 12; ++other) {
        const std::string its = other == month ? "" : monthName(other);
        while (letters < utf16Length(name) && utf16Prefix(its, letters) == utf16Prefix(name, letters)) ++letters;
    }
    return std::string(utf16Prefix(name, letters));
}

static std::string weekdayName(int day) {
    static const char* const english[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
    return bundleTextOr("format.weekday." + std::to_string(day), english[day]);
}

static std::string twelveHours(int hour) { return std::to_string(hour % 12 == 0 ? 12 : hour % 12); }

// A run of one pattern letter in words, or none when the letter means nothing.
static std::optional<std::string> dateField(char letter, int count, const std::tm& t, int millisecond) {
    auto number = [&](int value) { return HelperString::padLeft(value, std::min(count, 2)); };
    auto shortened = [](const std::string& name) { return std::string(utf16Prefix(name, 3)); };
    switch (letter) {
        case 'Y':
        case 'y':
            return count == 2 ? HelperString::padLeft(t.tm_year % 100, 2) : std::to_string(t.tm_year + 1900);
        case 'M':
            return count < 3 ? number(t.tm_mon + 1) : count == 3 ? shortMonthName(t.tm_mon) : monthName(t.tm_mon);
        case 'D':
        case 'd':
            return number(t.tm_mday);
        case 'E':
            return count < 3    ? std::to_string(t.tm_wday)
                   : count == 3 ? shortened(weekdayName(t.tm_wday))
                                : weekdayName(t.tm_wday);
        case 'J':
        case 'H':
            return number(t.tm_hour);
        case 'L':
        case 'h':
            return HelperString::padLeft(twelveHours(t.tm_hour), std::min(count, 2));
        case 'K':
            return number(t.tm_hour % 12);
        case 'N':
        case 'm':
            return number(t.tm_min);
        case 'S':
        case 's':
            return number(t.tm_sec);
        case 'Q':
            return HelperString::padLeft(millisecond, std::min(count, 3));
        case 'A':
        case 'a':
            return t.tm_hour < 12 ? "AM" : "PM";
        default:
            return std::nullopt;
    }
}

static std::string formatPattern(Date date, const std::string& pattern) {
    std::tm time = localTime(date);
    int millisecond = int((date % 1000 + 1000) % 1000);
    std::string text;
    for (std::size_t i = 0; i < pattern.size();) {
        if (pattern[i] == '\'') {
            std::size_t end = std::min(pattern.find('\'', i + 1), pattern.size());
            text += end == i + 1 ? "'" : pattern.substr(i + 1, end - i - 1);
            i = end + 1;
            continue;
        }
        std::size_t end = std::min(pattern.find_first_not_of(pattern[i], i), pattern.size());
        text += dateField(pattern[i], int(end - i), time, millisecond).value_or(pattern.substr(i, end - i));
        i = end;
    }
    return text;
}

std::string Time::formatDate(std::optional<Date> date, std::optional<std::string> pattern) {
    if (!date) return "";
    return formatPattern(*date, pattern ? *pattern : bundleTextOr("format.date.noseed", "MMM D, YYYY"));
}

std::string Time::formatTime(std::optional<Date> date, std::optional<std::string> pattern) {
    if (!date) return "";
    return formatPattern(*date, pattern ? *pattern : bundleTextOr("format.time.noseed", "L:NN A"));
}

static std::string timeUnit(std::int64_t count, const std::string& unit) {
    std::string key = "auctionbrowser.time." + unit + (count > 1 ? "s" : "");
    return GlobalStringResources::getString(key, {std::to_string(count)});
}

std::string Time::formatTimeLeft(double milliseconds, bool fPrecise, bool fShowSeconds) {
    std::int64_t ms = std::int64_t(std::max(milliseconds, 0.0)), seconds = ms / 1000, minutes = seconds / 60;
    if (ms > kHours) {
        std::int64_t hours = minutes / 60, days = hours / 24;
        std::string text = days >= 1 ? timeUnit(days, "day") + " " : "";
        text += timeUnit(hours % 24, "hour") + " ";
        if (fPrecise) text += timeUnit(minutes % 60, "minute") + " ";
        return text;
    }
    if (!fPrecise) return "< " + timeUnit(1, "hour");
    std::string unit = GlobalStringResources::getString("auctionbrowser.mins");
    if (!fShowSeconds) return (minutes < 1 ? "< 1" : std::to_string(minutes)) + " " + unit;
    std::string two = HelperString::padLeft(seconds % 60, 2);
    if (ms >= kMinutes) return std::to_string(minutes) + ":" + two + " " + unit;
    return GlobalStringResources::getString(
        seconds == 1 ? "auctionbrowser.time.second" : "auctionbrowser.time.seconds", {two});
}

}  // namespace zantalia
