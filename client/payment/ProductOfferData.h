#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// What one pack, or each, comes with on top while a campaign runs.
struct ProductOfferData {
    double percentage = 0;  // of the gems that the pack has
    int flatBonus = 0;
    std::string bonusDescription = {};

    static ProductOfferData parse(const runtime::Json& entry) {
        return {.percentage = entry["percentage"].number(),
                .flatBonus = int(entry["flat_bonus"].integer()),
                .bonusDescription = entry["bonusDescription"].text()};
    }
    int gemsWith(int gemsNow) const { return gemsNow + int(gemsNow * percentage / 100) + flatBonus; }
};

}  // namespace zantalia
