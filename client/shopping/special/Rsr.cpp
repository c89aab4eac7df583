#include "client/shopping/special/Rsr.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <functional>
#include <set>

#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/model/Player.h"

namespace zantalia {

static constexpr int kMinutesADay = kDays / kMinutes;

// month/day/year
static std::optional<Date> dateOf(const std::string& text) {
    using namespace std::chrono;
    unsigned month = 0, day = 0;
    int year = 0;
    if (std::sscanf(text.c_str(), "%u/%u/%d", &month, &day, &year) != 3) return std::nullopt;
    const year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok()) return std::nullopt;
    return Date(sys_days(date).time_since_epoch().count()) * kDays;
}

static int minuteOf(const std::string& text) {
    int hours = 0, minutes = 0;
    if (std::sscanf(text.c_str(), "%d:%d", &hours, &minutes) != 2) return -1;
    return hours < 0 || hours > 24 || minutes < 0 || minutes > 59 ? -1 : hours * 60 + minutes;
}

Rsr Rsr::parse(const runtime::Xml& rule) {
    static constexpr const char* kWeekdays[] = {
        "sunday", "monday", "tuesday", "wednesday", "thursday", "friday", "saturday"};
    constexpr int kMostOfRange = 10000;
    Rsr rsr;
    const auto named = std::ranges::find(kWeekdays, lowerCase(rule["day"]));
    if (named != std::end(kWeekdays)) rsr.day = int(named - kWeekdays);
    const auto readDate = [&](const char* name, std::optional<Date>& date) {
        if (rule[name].empty()) return;
        date = dateOf(rule[name]);
        rsr.fUnreadable |= !date;
    };
    readDate("date", rsr.dateStart);
    if (rsr.dateStart) rsr.dateEnd = *rsr.dateStart + kDays;
    readDate("dateStart", rsr.dateStart);
    readDate("dateEnd", rsr.dateEnd);
    const auto readTime = [&](const char* name, int& minute) {
        if (rule[name].empty()) return;
        minute = minuteOf(rule[name]);
        rsr.fUnreadable |= minute < 0;
    };
    readTime("timeStart", rsr.time.start);
    readTime("timeEnd", rsr.time.end);
    rsr.cminuteFreqVisible = rule.integer("freqVisible", -1);
    rsr.cminuteFreqInvisible = rule.integer("freqInvisible", -1);
    rsr.cminuteFreqOffset = rule.integer("freqOffset");
    rsr.fResident = lowerCase(rule["resident"]) == "true";
    rsr.fGenderBoyOnly = lowerCase(rule["gender"]) == "boy";
    rsr.fGenderGirlOnly = lowerCase(rule["gender"]) == "girl";
    for (const runtime::Xml& id : rule.children("id")) {
        const std::string text = id.text();
        const std::size_t hyphen = text.find('-');
        const int first = std::atoi(text.c_str());
        const int last = hyphen == text.npos ? first : std::atoi(text.c_str() + hyphen + 1);
        for (int item = first; item <= last && item - first < kMostOfRange; ++item) rsr.rgitemid.push_back(item);
    }
    for (const runtime::Xml& child : rule.children("restrict")) rsr.rgrsrChildren.push_back(parse(child));
    return rsr;
}

int Rsr::getDuration(Date now, const Player& player, int outer) const {
    const int minute = int(now / kMinutes % kMinutesADay), weekday = int((now / kDays + 4) % 7);
    int open = outer;
    if (open == 0 || fUnreadable || (fResident && !player.isMember)) return 0;
    if ((fGenderBoyOnly && !player.isMale()) || (fGenderGirlOnly && player.isMale())) return 0;
    if (day >= 0) {
        if (weekday != day) return 0;
        open = std::min(open, kMinutesADay - minute);
    }
    if (dateStart) {
        if (now < *dateStart || (dateEnd && now > *dateEnd)) return 0;
        if (dateEnd) open = int(std::min<Date>(open, (*dateEnd - now) / kMinutes));
    }
    if (time.start >= 0) {
        if (minute < time.start || (time.end >= 0 && minute > time.end)) return 0;
        if (time.end >= 0) open = std::min(open, time.end - minute);
    }
    if (cminuteFreqVisible > 0 && cminuteFreqInvisible > 0) {
        // The cycles begin anew each day.
        if (minute < cminuteFreqOffset) return 0;
        const int into = (minute - cminuteFreqOffset) % (cminuteFreqVisible + cminuteFreqInvisible);
        if (into >= cminuteFreqVisible) return 0;
        open = std::min(open, cminuteFreqVisible - into);
    }
    return open;
}

void Rsr::collect(Date now, const Player& player, int outer,
                  const std::function<void(int itemid, int duration)>& found) const {
    const int open = getDuration(now, player, outer);
    if (open == 0) return;
    for (int itemid : rgitemid) found(itemid, open);
    for (const Rsr& child : rgrsrChildren) child.collect(now, player, open, found);
}

std::vector<runtime::Ref<Mys>> Rsr::generateResults(Date now, const Player& player) const {
    constexpr int kAround = 30, kStepBack = 5;
    std::vector<runtime::Ref<Mys>> results;
    std::set<int> placed;
    const auto visit = [&](int minutes, Kmys state) {
        collect(now + minutes * kMinutes, player, Mys::kAlways, [&](int itemid, int open) {
            if (!placed.insert(itemid).second) return;
            results.push_back(runtime::make<Mys>(state, itemid, state == Kmys::ForSale ? open : minutes));
        });
    };
    visit(0, Kmys::ForSale);
    for (int ago = kStepBack; ago <= kAround; ago += kStepBack) visit(-ago, Kmys::SoldOut);
    for (int ahead = 1; ahead <= kAround; ++ahead) visit(ahead, Kmys::ComingSoon);
    return results;
}

}  // namespace zantalia
