#pragma once
#include <vector>

#include "client/ads/Offer.h"

namespace zantalia {

// The offers that this run has collected.
class FeaturedOffers {
public:
    static std::vector<runtime::Ref<Offer>>& rgOffers();
};

}  // namespace zantalia
