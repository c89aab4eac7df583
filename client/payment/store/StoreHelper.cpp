#include "client/payment/store/StoreHelper.h"

#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/core/text/HelperString.h"
#include "client/diag/Output.h"
#include "client/diag/Serverlog.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

bool StoreHelper::sortByPrice(const Ref<Prod>& a, const Ref<Prod>& b) {
    const auto price = [](const Prod& prod) { return HelperString::toNumber(prod.sortPrice).value_or(0); };
    return price(*a) > price(*b);
}

// The session stays out of it: whoever has that is the player.
void StoreHelper::logPurchaseStep(const std::string& message, int idOrder) {
    const std::string line = "[IAP PURCHASE STEP] userId=" + std::to_string(Interface::userID()) +
                             " orderId=" + std::to_string(idOrder) + ":" + message;
    Output::trace(line);
    Serverlog::send(line);
}

void StoreHelper::logPurchaseException(const std::exception& error, int idOrder) {
    logPurchaseStep(std::string("exception=") + error.what(), idOrder);
    showDebugDialog(error.what());
}

void StoreHelper::showDebugDialog(const std::string& message) {
    if (!Future::fEnabled()) return;
    runtime::make<DialogMessageBox>("Please show this to the developer", message, std::nullopt, 900)->showModal();
}

}  // namespace zantalia
