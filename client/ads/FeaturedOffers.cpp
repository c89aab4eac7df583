#include "client/ads/FeaturedOffers.h"

namespace zantalia {

std::vector<runtime::Ref<Offer>>& FeaturedOffers::rgOffers() {
    static auto& offers = *new std::vector<runtime::Ref<Offer>>;
    return offers;
}

}  // namespace zantalia
