#pragma once
#include "client/payment/ProductCampaignData.h"
#include "client/payment/QuickBuyInfo.h"
#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

class Prod;

// How opening or completing an order went.
struct ParamsInitiatePaymentResponse {
    static constexpr int KresultSuccess = 0, KresultError = 1, KresultOverLimit = 2,
                         KinternalErrorProcessingPayment = 3;
    int kresult = KresultError;
    std::string redirectUrl = {};  // where the payment goes on
    int orderid = 0;
    std::string merchantOrderID = {};
    std::string error = {};  // for the player
    bool isSubscription = false;

    std::string toString() const;
};

struct ParamsBlackhawkPaymentResponse {
    bool fSuccess = false;
    std::string error = {};
};

// Talks to the web server's payment pages. Each call has a callback of its own, which hears one answer.
class PaymentHelper {
public:
    using OnProducts = runtime::Callback<void(const runtime::Xml&)>;
    using OnOrder = runtime::Callback<void(const ParamsInitiatePaymentResponse&)>;
    using OnGiftCard = runtime::Callback<void(const ParamsBlackhawkPaymentResponse&)>;
    using Variables = runtime::FormVariables;

    static constexpr int REDEEMABLE_PRODUCT_ID = 7;
    static constexpr char kUnknownOutcome[] = "Sorry but an unknown error occured.  Please try again.";

    // There is no result when the request fails.
    static void getProductsAndPaymentMethods(
        const OnProducts& onResult, int useridGiftPayment = 0, Variables additionalParams = {},
        const runtime::Callback<void()>& onFailed = nullptr);
    static void initiatePayment(int idprod, int kpayid, const OnOrder& onComplete, int useridGiftPayment = 0,
                                bool ignoreCountryOverride = false, const Variables& additionalParams = {});

    // What the server says to an order; what can't be read has an unknown outcome.
    static ParamsInitiatePaymentResponse readOrder(const runtime::Xml& reply, const char* status = "statusCode");

    // Where players pay on the outside social network, it adds its currency to both of these requests. Elsewhere
    // nothing.
    static void getNetworkCurrency(const runtime::Callback<void(const Variables&)>& callback);

    // What the device's store gave as a proof, for the order that was opened before.
    static void completeiTunesPayment(const std::string& receipt, int orderID, const OnOrder& onComplete);
    static void completeAmazonPayment(const std::string& receipt, const std::string& amazonUserID, int orderID,
                                      const OnOrder& onComplete);
    static void completeGooglePlayPayment(const std::string& jsonData, const std::string& purchaseToken,
                                          const std::string& signature, int orderID, const OnOrder& onComplete);
    static void completePlayPhonePayment(const std::string& jsonData, int orderID, const std::string& appPackage,
                                         const std::string& playphonePlatform, const OnOrder& onComplete);
    static void completeBlackhawkPayment(int orderid, const std::string& pin,
                                         const OnGiftCard& onBlackhawkPaymentComplete);

    // Always asks the server; QuickBuyInfo remembers.
    static void getQuickBuyInfo(const QuickBuyInfo::Function& callback);

    // The gems' bonus at the moment, or none.
    static const ProductCampaignData* productCampaignData();
    static void UpdateGemBonusOffers();
    static void parseGemOffers(runtime::Event& event);
    static void onGetGemsOfferError(runtime::Event&);
    static void clearCampaignData();

    static void updateGems();
    // Every paid order ends with it: the purse anew, the payment dialog closed, the servers told.
    static void finish();
    // For whom the latest order is (0: the player himself). Who orders without initiatePayment says it, too.
    static void setRecipient(int userid);
    // Server's words as they stand; for the two that stand for a broken line, that nobody knows how it went, and who
    // can see it: whoever was to get it. `unknown` is what the player himself reads who was to get it.
    static std::string wordsFor(const std::string& error, const char* unknown = "paymentchoice.checkout_error.unknown");

    // The store has the money, and the web server has not completed the order.
    static std::string textNotFulfilled(int idOrder);

    static void getRedeemableProd(const runtime::Callback<void(const Ref<Prod>&)>& onRedeem);
    // Whether there are enough gems. If not, offers to buy some: with the stored card, or at the link.
    static bool fGemUpsellCheck(int gemPrice, const runtime::Callback<void()>& onGemCentralLink = nullptr);
};

}  // namespace zantalia
