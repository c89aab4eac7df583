#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/ads/AdDemographics.h"
#include "client/ads/Offer.h"
#include "runtime/Json.h"

namespace zantalia {

using OfferList = std::vector<runtime::Ref<Offer>>;

// How one partner is asked for his offers, and how his answer reads.
struct OfferFeed {
    int provider;
    // Empty: he is not asked, because nobody has set his host or he wants to know more than is known.
    std::string (*address)(const AdDemographics& to);
    // None: the answer can't be read.
    std::optional<OfferList> (*read)(const std::string& reply);

    static const OfferFeed* of(int provider);  // none for a network without a feed
    // One partner is asked by the page around the game.
    static OfferList readBrandConnect(const runtime::Json& answer);
};

}  // namespace zantalia
