#pragma once
#include <string>

namespace zantalia {

// What the player has chosen; -1: nothing yet.
struct PaymentCenterViewModel {
    int selectedTab = -1;
    int selectedProductId = -1;
    int selectedPaymentId = -1;
    bool isQuickBuy = false;  // with the stored card
    std::string cvv;          // its security code
};

}  // namespace zantalia
