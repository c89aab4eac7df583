#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/ads/AdDemographics.h"
#include "client/ads/AdMessages.h"

namespace zantalia {

// Tells the game server which partner's offer somebody sees, and which others were there to choose from.
struct OfferDisplayed {
    enum Method { kVideoInterstitial = 1, kGemCentral = 2 };

    int partner = 0;
    Method method = kVideoInterstitial;
    int reason = 0;  // of AdReasonShown
    int gems = 0;
    std::optional<std::string> offerID = {};      // none: not a single offer
    std::vector<OffersOfPartner> available = {};  // in the partners' order
    void addAvailable(int partner);

    // The first report of each sender in a run says so.
    void send(const AdDemographics& to, bool& fFirst) const;
};

}  // namespace zantalia
