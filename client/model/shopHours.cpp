#include "client/model/shopHours.h"

#include <cmath>

namespace zantalia {

FString shopHours(const FString& shop, double minutes, double soon) {
    constexpr double kHour = 60, kDay = 24 * kHour;
    const auto in = [&](const char* key, double unit) { return LS(key, shop, int(std::ceil(minutes / unit))); };
    if (minutes > kDay) return in("nevermore.martOpenDays", kDay);
    if (minutes > kHour) return in("nevermore.martOpenHours", kHour);
    if (minutes > soon) return in("nevermore.martOpenMinutes", 1);
    return LS("nevermore.martOpenSeconds", shop);
}

}  // namespace zantalia
