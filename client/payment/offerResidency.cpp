#include "client/payment/offerResidency.h"

#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/ask.h"

namespace zantalia {

void offerResidency() {
    if (Plat::current().fSupportsResidencyPurchase()) {
        SystemLink::navigateTo("payment/upsell");
    } else {
        inform(LS("upsell.button"), LS("upsell.pass"));
    }
}

}  // namespace zantalia
