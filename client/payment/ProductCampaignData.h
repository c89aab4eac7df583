#pragma once
#include <string>

#include "runtime/Json.h"

namespace zantalia {

// The bonus that gems come with at the moment.
struct ProductCampaignData {
    int id = 0;
    std::string endTime = {};      // "2026-12-27 23:59:59.0", in UTC; empty: it has no end
    runtime::Json gemOffers = {};  // the server's own entries: product_id (-1: all), percentage, flat_bonus ...
    int ending = 0, endingType = 0;
    std::string title = {}, description = {};
    int usage_limit = 0;
    std::string internalDescription = {};
};

}  // namespace zantalia
