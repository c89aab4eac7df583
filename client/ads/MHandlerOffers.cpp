/*
 * Sends the country lookup and hands the country in the answer to the FeaturedOffers it was built
 * with.
 */
#include "client/ads/MHandlerOffers.h"

#include "client/ads/FeaturedOffers.h"
#include "client/diag/Output.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

MHandlerOffers::MHandlerOffers(FeaturedOffers& offers) : offers_(offers) { joinLine(); }

void MHandlerOffers::getPlayerCountry() { ask(MsgTag::kTagMessageCountryLookup); }

bool MHandlerOffers::receivedMessage(Message& message) {
    if (message.getTag() == MsgTag::kTagMessageCountryLookup) {
        offers_.setCountryAndGetProviderData(readRecord<AdProvidersReply>(message).country);
        return true;
    }
    // False tells that the message is of neither kind. Promo offers are only traced, yet count as
    // received.
    if (message.getTag() != MsgTag::kTagMessageGetPromoOffers) return false;
    Output::trace("promos received");
    return true;
}

}  // namespace zantalia
