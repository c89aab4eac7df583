#pragma once
#include <vector>

#include "client/payment/Prod.h"
#include "client/payment/center/PaymentData.h"
#include "runtime/Timer.h"
#include "runtime/Xml.h"

namespace zantalia {

class IAPEvent;
class PaymentCenterContext;

// What is on sale and how it can be paid. Whatever it gives away is a copy.
class PaymentModel : public runtime::Shared {
public:
    static constexpr int MAX_PAYMENT_OPTIONS = 4, CASH_PAYMENT_ID = 59, MAIL_PAYMENT_ID = 13;
    static constexpr int RESPONSE_TIMEOUT = 20000, PRODUCT_RETRY_ATTEMPTS = 3;

    explicit PaymentModel(PaymentCenterContext& context) : context_(context) {}

    // Raises PRODUCTS_AND_PAYMENTS_LOADED, or what went wrong.
    void loadProductsAndPaymentData();
    void stopLoading();  // the next opening loads anew
    std::vector<Ref<Prod>> products() const;
    std::vector<Ref<Prod>> getProductsByTab(int tabId) const;
    Ref<Prod> getProductById(int id) const;  // none: unknown
    std::vector<PaymentData> paymentDatas() const;
    std::vector<PaymentData> paymentDatasForProduct(int productId) const;
    bool showMembershipProducts() const;
    const std::string& note() const { return note_; }  // what the seller says of all of it
    const Ref<QuickBuyInfo>& quickBuyInfo() const { return quickBuyInfo_; }
    void clearQuickBuyInfo();
    void dispose();  // leaves the device's store to others

    int giftPaymentUserId = 0;  // 0: the player buys for himself
    std::string giftpaymentUsername;
    bool ignoreCountryOverride = false;

private:
    void listenToStore();
    void onStoreProducts(IAPEvent& event);
    void onStoreError();
    void onPurchaseEnded();
    void onFulfillmentFailed(IAPEvent& event);

    void onCampaign();
    void requestProducts();
    void onTimeout();
    void onNoReply();
    void onReply(const runtime::Xml& xml);
    void addPaymentMethods(const Prod& prod);
    void takeStoreProducts();

    PaymentCenterContext& context_;
    std::vector<Ref<Prod>> products_;
    std::vector<Ref<Prod>> storeProducts_;   // as the device's store told them
    std::vector<PaymentData> paymentDatas_;  // of all replies
    std::string note_;
    Ref<QuickBuyInfo> quickBuyInfo_;
    Ref<runtime::Timer> timeout_;
    int attempts_ = 0;  // that timed out
    bool fCancelled_ = false, fSucceeded_ = false;
};

}  // namespace zantalia
