#pragma once
#include "client/payment/store/IStore.h"
#include "client/payment/store/StoreHelper.h"

namespace zantalia {

// Buys through the device's store, one thing at a time: the web server opens an order, the store takes the payment, and
// the web server completes the order with the store's receipt. Each outcome is shown to the player and raised as an
// IAPEvent.
class InAppPurchase : public StoreHelper {
public:
    static constexpr char kUnknownPrice[] = "";

    static bool isSupported();
    void start();  // loads the products
    // Somebody else can get it as a present.
    void purchase(const Ref<Prod>& prod, int useridGiftPayment = 0);

    std::vector<Ref<Prod>> productInfo;
    std::string errorText;  // the latest of the store

private:
    void onOrder(const Ref<Prod>& prod, const ParamsInitiatePaymentResponse& order);
    void onRefused(const ParamsInitiatePaymentResponse& order);
    void payInStore();
    void onCompleted(const ParamsInitiatePaymentResponse& order);
    void onStoreProducts();
    void onStoreError(runtime::Event& event);
    void onCancelled();
    void raise(const char* type);

    Ref<IStore> store_;
    Ref<Prod> prod_;  // in the store now, or the latest there
    int idOrder_ = 0;
};

}  // namespace zantalia
