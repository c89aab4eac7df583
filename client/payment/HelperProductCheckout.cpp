#include "client/payment/HelperProductCheckout.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Version.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Tracking.h"
#include "client/model/Pcache.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/Kpayid.h"
#include "client/payment/card/IRLCreditPipeline.h"
#include "client/payment/partners/PartnerPayments.h"
#include "client/protocol/UntilAnswered.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/shell/social/ZTFacebook.h"

namespace zantalia {

using namespace runtime;

static Ref<HelperProductCheckout>& presentCheckout() {
    static auto& checkout = *new Ref<HelperProductCheckout>;
    return checkout;
}

static const PlayerReset::Entry kEndCheckout([] {
    ProcessingNotice::close();
    presentCheckout() = nullptr;
});

HelperProductCheckout::HelperProductCheckout(Container& spriteCaller, Purchase purchase)
    : spriteCaller_(&spriteCaller), purchase_(std::move(purchase)) {}

HelperProductCheckout::~HelperProductCheckout() = default;

void HelperProductCheckout::checkout() {
    presentCheckout() = Ref<HelperProductCheckout>(this);
    if (!purchase_.useridGiftPayment) return askForGiftCard();
    make<DialogConfirmGift>(
        *purchase_.prod, purchase_.nameGiftPayment, Callback<void()>(this, &HelperProductCheckout::askForGiftCard))
        ->showModal();
}

void HelperProductCheckout::askForGiftCard() {
    if (!Kpayid::isGiftCard(purchase_.kpayid)) return openOrder();
    const auto redeem = [this] {
        dialogGiftCard_->close();
        openOrder();
    };
    dialogGiftCard_ = make<DialogGiftCard>(
        purchase_.prod->gemsNow, !purchase_.prod->bonusDescription.empty(), Callback<void()>(this, redeem));
    dialogGiftCard_->showModal();
}

void HelperProductCheckout::openOrder() {
    ProcessingNotice::show();
    PaymentHelper::getNetworkCurrency({this, &HelperProductCheckout::sendOrder});
}

void HelperProductCheckout::sendOrder(const FormVariables& currency) {
    PaymentHelper::initiatePayment(purchase_.prod->idprod, purchase_.kpayid, {this, &HelperProductCheckout::onOrder},
                                   purchase_.useridGiftPayment, purchase_.ignoreCountryOverride, currency);
}

void HelperProductCheckout::onOrder(const ParamsInitiatePaymentResponse& order) {
    if (order.kresult == ParamsInitiatePaymentResponse::KresultSuccess) {
        trackSuccess();
        return complete(order);
    }
    ProcessingNotice::close();
    if (order.kresult == ParamsInitiatePaymentResponse::KresultOverLimit) {
        return askForHigherLimit(purchase_.prod->idprod);
    }
    if (order.error.empty()) return;
    GoogleTrack::track("PaymentDialogCheckout_Error");
    showCheckoutError(order.error);
}

// "PaymentDialogCheckout_100_Gems__Credit_Card"
void HelperProductCheckout::trackSuccess() const {
    const Prod& prod = *purchase_.prod;
    const auto method = std::find(prod.rgkpayid.begin(), prod.rgkpayid.end(), purchase_.kpayid);
    std::string event = "PaymentDialogCheckout_" + prod.description + "__";
    if (method != prod.rgkpayid.end()) event += prod.rgstPayidLabel[std::size_t(method - prod.rgkpayid.begin())];
    std::replace(event.begin(), event.end(), ' ', '_');
    GoogleTrack::track(event);
}

// --- seeing an order through ---

void HelperProductCheckout::complete(const ParamsInitiatePaymentResponse& order) {
    const int kpayid = purchase_.kpayid;
    const bool fNoPage = order.redirectUrl.empty(), fCode = purchase_.cvv2.size() == 3 || purchase_.cvv2.size() == 4;
    if (purchase_.quickBuyID >= 0 && fCode) return payWithStoredCard(order.orderid);
    if (Kpayid::isGiftCard(kpayid)) return payWithGiftCard(order.orderid);
    if (Kpayid::isCard(kpayid) && (Kenv::current().fuseNativeCreditPayment() || fNoPage)) {
        return IRLCreditPipeline::open(order.orderid, &ProcessingNotice::close);
    }
    if (Kenv::current().fIsFacebookEnv()) return payOnNetwork(order);
    if (payAtPartner(kpayid, order.orderid, *purchase_.prod)) return;
    if (kpayid == Kpayid::TestServiceInline) {
        ProcessingNotice::close();
        showCheckoutSuccess();
        return PaymentHelper::finish();
    }
    if (fNoPage) {
        ProcessingNotice::close();
        return showCheckoutError(LS("paymentchoice.checkout_error.not_here").toString());
    }
    Interface::navigateToUrl(order.redirectUrl);
    ProcessingNotice::goOnInBrowser();
}

void HelperProductCheckout::payWithStoredCard(int orderid) {
    const WebserverRequest::Function failed(this, [this] { onStoredCard(""); });
    sendUntilAnswered(
        WebserverRequest::kQuickBuy,
        {{"method", "completePayment"},
         {"ccCVV2", std::exchange(purchase_.cvv2, "")},
         {"quickBuyID", std::to_string(purchase_.quickBuyID)},
         {"orderID", std::to_string(orderid)}},
        {this, [this](Event& event) { onStoredCard(event.targetAs<HttpRequest>()->text()); }}, failed);
}

void HelperProductCheckout::onStoredCard(const std::string& text) {
    ProcessingNotice::close();
    const Json reply = Json::parse(text);
    if (!reply.isObject() || reply.has("errors")) {
        DialogPayment::close();
        return showCheckoutError(reply.isObject() ? reply["errors"].text() : PaymentHelper::kUnknownOutcome);
    }
    showCheckoutSuccess();
    PaymentHelper::finish();
    dispatchEvent(Event("complete"));
}

void HelperProductCheckout::payWithGiftCard(int orderid) {
    const std::string pin = std::exchange(dialogGiftCard_, nullptr)->stPin();
    PaymentHelper::completeBlackhawkPayment(
        orderid, pin, {this, [](const ParamsBlackhawkPaymentResponse& response) {
                           ProcessingNotice::close();
                           DialogPayment::close();
                           if (!response.fSuccess) {
                               return showCheckoutError(response.error);
                           }
                           showCheckoutSuccess();
                           PaymentHelper::finish();
                       }});
}

// The network reads at the product's address what it sells.
void HelperProductCheckout::payOnNetwork(const ParamsInitiatePaymentResponse& order) {
    constexpr int kSettles = 1000;
    std::string urlProduct = Interface::hostPathOffset() + "fb_og/" + Kworld::current().imageExtension() + "_" +
                             std::to_string(purchase_.prod->idprod) + "?env=" + Kenv::current().toString();
    if (const ProductCampaignData* campaign = PaymentHelper::productCampaignData()) {
        urlProduct += "&gemCampaignID=" + std::to_string(campaign->id) + "&v=" + Version::getVersion();
    }
    const auto onPaid = [](const Json& answer) {
        if (answer.isNull()) return showCheckoutError(PaymentHelper::kUnknownOutcome);
        if (answer["status"].text() != "completed") return;
        PartnerPage::call(
            "onPixelEvent", Json::list({"PurchaseCompleted", Json::list({answer["amount"], answer["currency"]})}));
        DialogPayment::close();
        Delayer::queueAt(kSettles, &DialogPayment::notifyServerOfGemUpdate);
    };
    ZTFacebook::getInstance().pay(order.merchantOrderID, urlProduct, order.isSubscription, {this, onPaid});
    ProcessingNotice::close();
}

}  // namespace zantalia
