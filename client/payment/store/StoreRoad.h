#pragma once
#include "client/payment/PayloadEvent.h"
#include "client/payment/store/InAppPurchase.h"

namespace zantalia {

// Sells for the payment center: what that asks on stage2d goes to the device's store, whose events come back there.
class StoreRoad : public runtime::Shared {
public:
    static void open();  // from now on; more than once does no harm
    // Something may be paid and not have arrived: the store is asked for that once the player is back, or buys again.
    static void openAnew();

private:
    void listen();
    void onLoadProducts();
    void onPurchase(PayloadEvent& event);

    Ref<InAppPurchase> purchase_;
};

}  // namespace zantalia
