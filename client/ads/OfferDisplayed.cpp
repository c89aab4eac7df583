/*
 * Counts the offers on hand for each partner and reports them to the game server with the offer
 * shown.
 */
#include "client/ads/OfferDisplayed.h"

#include <utility>

#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"

namespace zantalia {

void OfferDisplayed::addAvailable(int partner) {
    // Partners stay in the order of their first offer: 3, 5, 3 gives partner 3 with two, then
    // partner 5 with one.
    const auto known = std::ranges::find(available, partner, &OffersOfPartner::partner);
    known == available.end() ? void(available.emplace_back(partner, 1)) : void(++known->count);
}

void OfferDisplayed::send(const AdDemographics& to, bool& fFirst) const {
    // The exchange clears the sender's flag as it reads it, so a second report with the same flag
    // says false.
    const OfferReport report{
        .fFirst = std::exchange(fFirst, false),
        .partner = partner,
        .country = to.country,
        .bodyType = to.gender == "female" ? 1 : 2,
        .age = to.age,
        .fGuest = to.guest,
        .fMember = to.member,
        .method = method,
        .reason = reason,
        .gems = gems,
        .offerID = offerID,
        .available = {available}};
    ClientSocket::info().report(MsgTag::kTagMessageOfferDisplayed, report);
}

}  // namespace zantalia
