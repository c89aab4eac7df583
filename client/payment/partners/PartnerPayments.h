#pragma once
#include "client/payment/Prod.h"

namespace zantalia {

// Where a partner's portal shows the game, the partner takes the money for an order that our web server has opened.
// Each has a purchase window of his own in the page around the game. All of them end like any other purchase. These
// tell the web server themselves that an order is paid.
struct ThimbleckHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct OstrelPaymentHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct BrackwellPaymentHelper {
    static void showPayment(int orderID, Prod& prod);
};
// This one gives a code for it.
struct FarrowlineHelper {
    static void showPayment(int orderID, Prod& prod);
};

// Whether a partner takes the money here, by the edition or the way to pay. Then he is asked for it.
bool payAtPartner(int kpayid, int orderID, Prod& prod);
// Those who need a while before they can sell.
void preparePartner();

}  // namespace zantalia
