#pragma once
#include "client/payment/PaymentHelper.h"
#include "client/payment/Prod.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

class DialogGiftCard;

// Buys one product in one way, where players choose how to pay: asks what must be asked, has the web server open an
// order, and sees it through. It raises "complete" after a purchase with the stored card. It lives until the next one.
class HelperProductCheckout : public runtime::EventDispatcher {
public:
    struct Purchase {
        Ref<Prod> prod = {};
        int kpayid = 0;
        int useridGiftPayment = 0;  // 0: for the player himself
        std::string nameGiftPayment = {};
        bool ignoreCountryOverride = false;
        int quickBuyID = -1;    // of the stored card; below 0: without it
        std::string cvv2 = {};  // its security code
    };
    // The caller shows what partners bring.
    HelperProductCheckout(runtime::Container& spriteCaller, Purchase purchase);
    ~HelperProductCheckout() override;

    void checkout();

private:
    void askForGiftCard();
    void openOrder();
    void sendOrder(const runtime::FormVariables& currency);
    void onOrder(const ParamsInitiatePaymentResponse& order);
    void complete(const ParamsInitiatePaymentResponse& order);
    void payWithStoredCard(int orderid);
    void onStoredCard(const std::string& reply);
    void payWithGiftCard(int orderid);
    void payOnNetwork(const ParamsInitiatePaymentResponse& order);
    void trackSuccess() const;

    runtime::Weak<runtime::Container> spriteCaller_;
    Purchase purchase_;
    Ref<DialogGiftCard> dialogGiftCard_;
};

}  // namespace zantalia
