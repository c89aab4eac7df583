#pragma once
#include "client/payment/Prod.h"

namespace zantalia {

// Where a partner's portal shows the game, the partner takes the money for an order that our web server has opened.
// Each has a purchase window of his own in the page around the game. All of them end like any other purchase.
struct ThimbleckHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct OstrelPaymentHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct BrackwellPaymentHelper {
    static void showPayment(int orderID, Prod& prod);
};
// These hand back what our web server must know before it completes the order.
struct SallowmereHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct FarrowlineHelper {
    static void showPayment(int orderID, Prod& prod);
};
struct DrummockHelper {
    static void showPaymentDialog(int orderID, Prod& prod);
};
struct YarrickHelper {
    static void showPayment(int orderID, Prod& prod);
};

// Whether a partner takes the money here, by the edition or the way to pay. Then he is asked for it.
bool payAtPartner(int kpayid, int orderID, Prod& prod);

}  // namespace zantalia
