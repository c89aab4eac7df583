#include "client/payment/offerResidency.h"

#include "client/boot/Plat.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

void offerResidency() {
    if (Plat::current().fSupportsResidencyPurchase()) {
        SystemLink::navigateTo("payment/upsell");
    } else {
        runtime::make<DialogMessageBox>(LS("upsell.button"), LS("upsell.pass"))->showModal();
    }
}

}  // namespace zantalia
