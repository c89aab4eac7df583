#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/Ref.h"

namespace zantalia {

// Something that a player can do for gems, as a partner's feed or the world's own promotions announce it.
struct Offer : runtime::Shared {
    static constexpr int kTeaserTypeGemCentral = 1, kTeaserTypeEmailBanner = 2, kTeaserTypeEmail = 3,
                         kTeaserTypeGCPersistant = 4;

    std::string oid, title, body, imageUrl, callbackUrl;
    int imageWidth = 0, imageHeight = 0;
    int numGems = 0, lengthInSeconds = 0, width = 0, height = 0;
    bool valid = false, isAppInstall = false, isFree = true, isVideo = false, isTask = false;
    bool autoPlay = false;  // never featured
    int provider = 25;      // in the numbering of AdProvider

    // Of promotions.
    bool fPromoOffer = false, fActive = false;
    int gender = 0, teaserType = 0, minAge = 0, displayMethod = 0, message_id = 0;
    std::string country, offerUrl;
    bool displayedPromoNotified = false;

    bool shown = false, completed = false, shownDuringRoomLoad = false;
};

}  // namespace zantalia
