#include "client/profile/offerPremiumColors.h"

#include "client/core/helpers/SystemLink.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

void offerPremiumColors() {
    enum { kPremiumColorsUpsell = 4, kStatusViewUpsell = 1 };
    auto report = Message::makeMessage(MsgTag::kTagMessageUpsell);
    report->addInteger(Tag::kTagID, int(kPremiumColorsUpsell));
    report->addInteger(Tag::kTagStatus, int(kStatusViewUpsell));
    ClientSocket::sendInfoSocketMessage(*report);
    SystemLink::navigateTo("payment/upsell");
}

}  // namespace zantalia
