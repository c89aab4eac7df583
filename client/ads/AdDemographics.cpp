#include "client/ads/AdDemographics.h"

#include <array>
#include <chrono>
#include <optional>

#include "client/ads/AdProviders.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/model/Player.h"
#include "runtime/Clock.h"

namespace zantalia {

using std::chrono::year_month_day;

static year_month_day calendarDay(std::int64_t date) {
    return std::chrono::floor<std::chrono::days>(
        std::chrono::sys_time<std::chrono::milliseconds>(std::chrono::milliseconds(date)));
}

// "Fri Jan 5 1990"
static std::string dateText(const year_month_day& day) {
    constexpr const char* kDays[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    constexpr const char* kMonths[] = {
        "Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const std::chrono::weekday weekday{std::chrono::sys_days(day)};
    return std::string(kDays[weekday.c_encoding()]) + " " + kMonths[unsigned(day.month()) - 1] + " " +
           std::to_string(unsigned(day.day())) + " " + std::to_string(int(day.year()));
}

void AdDemographics::refill(const Player* player) {
    constexpr int kOldest = 100, kYoungAge = 12, kFirstYear = 1970;
    userid = Interface::userID();
    env = Kenv::current().toString();
    world = Kworld::current().toString();
    if (const AdProviders* providers = AdProviders::getInstance()) {
        country = providers->getCountry();
        ipaddr = providers->getIPAddress();
    }
    if (!player) return;
    age = 0;
    if (const auto birthday = player->getBirthday()) {
        const int years = int(calendarDay(runtime::Clock::date() - *birthday).year()) - kFirstYear;
        if (years >= 0 && years <= kOldest) {
            age = years;
            birthdate = dateText(calendarDay(*birthday));
        }
    }
    if (age == 0 && player->isYoung()) {
        age = kYoungAge;
        birthdate = dateText(
            calendarDay(runtime::Clock::date()).year() / std::chrono::January / 1 - std::chrono::years(kYoungAge));
    }
    gender = player->isMale() ? "male" : "female";
    extid = player->getExternalUID();
    guest = player->isGuest;
    member = player->isMember;
    locale = GlobalStringResources::getLocale();
}

}  // namespace zantalia
