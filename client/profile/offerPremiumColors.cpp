#include "client/profile/offerPremiumColors.h"

#include "client/payment/offerResidency.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

void offerPremiumColors() {
    enum { kPremiumColorsUpsell = 4, kStatusViewUpsell = 1 };
    ClientSocket::info().report(MsgTag::kTagMessageUpsell, Upsell(kPremiumColorsUpsell, kStatusViewUpsell));
    offerResidency();
}

}  // namespace zantalia
