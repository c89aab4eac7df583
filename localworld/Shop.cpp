#include "localworld/Shop.h"

#include <cmath>
#include <ctime>

#include "client/model/CacheSystemInfo.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Rates.h"
#include "localworld/World.h"

namespace localworld {
namespace {

using runtime::Clock;

constexpr int kPartOfGoods = 5, kHighestSaleDay = 99;

struct Season {
    std::int64_t first, last;  // noon of these days, by the players' clock: their programs read the months there
};

// A number of its design, whatever its colour.
int designNumber(const Item& item) {
    int sum = 0;
    for (char letter : item.url.substr(0, item.url.rfind('_'))) sum += letter;
    return sum;
}

// When that month was last, or is.
Season seasonOf(int month) {
    const std::time_t now = std::time_t(Clock::date() / 1000);
    std::tm today{};
    localtime_r(&now, &today);
    const int year = month > today.tm_mon + 1 ? today.tm_year - 1 : today.tm_year;
    const auto noon = [year](int months, int day) {
        std::tm time{.tm_hour = 12, .tm_mday = day, .tm_mon = months, .tm_year = year, .tm_isdst = -1};
        return std::int64_t(std::mktime(&time)) * 1000;
    };
    return {noon(month - 1, 1), noon(month, 0)};
}

}  // namespace

Shop::Shop(World& world) {
    world.store().run("CREATE TABLE IF NOT EXISTS shops (opened INTEGER)");
    world.store().run("INSERT INTO shops SELECT ? WHERE NOT EXISTS (SELECT 1 FROM shops)", {Clock::date()});
    opened_ = world.store().one("SELECT opened FROM shops").number();
    // By a clock that was ahead. After so many weeks all is as it was, so it doesn't matter when the world begins anew.
    while (opened_ > Clock::date()) opened_ -= kPartOfGoods * kHighestSaleDay * kWeeks;
}

int Shop::week() const { return int((Clock::date() - opened_) / kWeeks); }

bool Shop::isSold(const Item& item) {
    if (!item.fForSale() || !item.month) return item.fForSale();
    const Season season = seasonOf(item.month);
    return Clock::date() > season.first - kDays && Clock::date() < season.last + kDays;
}

int Shop::minutesToSale() const {
    // Programs hear it in whole minutes, so some of them show the lower prices for up to one more.
    constexpr std::int64_t kLasts = zantalia::SystemInfo::kHoursOfSale * kHours + kMinutes;
    const std::int64_t since = (Clock::date() - opened_) % kWeeks;
    return int(since < kLasts ? -since / kMinutes : (kWeeks - since) / kMinutes);
}

int Shop::saleDay() const { return (week() + (minutesToSale() > 0)) % kHighestSaleDay + 1; }

// Nobody takes off half a gem: where that leaves less, the shelf says so.
double Shop::discount(const Item& item) const {
    const bool fToday = minutesToSale() <= 0 && (designNumber(item) + week()) % kPartOfGoods == 0;
    const int price = item.gems ? item.gems : item.coins, off = price * rates().shops.salePercent / 100;
    const double percent = off ? std::ceil(100.0 * off / price) : 0;
    // What comes out of one of these brings what it has cost.
    const bool fSurprise = item.subtype == "myst" || item.subtype == "mysc";
    return fToday && !fSurprise && item.group && isSold(item) ? percent / 100 : 0;
}

zantalia::ItemRecord Shop::describe(const Item& item) const {
    zantalia::ItemRecord record = item.record();
    if (const double part = discount(item); part > 0) record.onSale_ = int(std::lround(100 * part)) * 100 + saleDay();
    if (!item.month) return record;
    const Season season = seasonOf(item.month);
    record.startSaleDate_ = season.first;
    record.endSaleDate_ = season.last;
    return record;
}

// Jukeboxes and records have no shelf of their own.
bool Shop::isNew(const Item& item) const {
    if (item.month || item.subtype == "ster" || item.subtype == "musi") return true;
    return (designNumber(item) + week() + 1) % kPartOfGoods == 0;  // the first week has dresses and shoes
}

}  // namespace localworld
