#include "client/payment/partners/PartnerPayments.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/URLHelper.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/Kpayid.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/partners/PartnerPage.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

using namespace runtime;

static void showPartnerError(const FString& text) {
    make<DialogMessageBox>(LS("paymentchoice.checkout_error.title"), text)->showModal();
}

// Registers what the page answers with, and asks it. Without a page nobody could pay: the player hears so at once.
static void askPage(const char* function, const Json& purchase,
                    const std::vector<std::pair<const char*, PartnerPage::Function>>& answers) {
    if (!PartnerPage::fThere()) {
        ProcessingNotice::close();
        return showPartnerError(LS("paymentchoice.checkout_error.not_here"));
    }
    for (const auto& [name, onAnswer] : answers) PartnerPage::registerCallback(name, onAnswer);
    PartnerPage::call(function, purchase);
}

// Has the web server complete an order that is paid. `refusal` says that nobody knows how it went.
static void completeOrder(WebserverRequest& request, FormVariables variables, const char* refusal) {
    const auto failed = [refusal](const std::string& why) {
        Output::trace("The partner's payment was not completed: " + why);
        GoogleTrack::track("PaymentDialogCheckout_Error");
        showPartnerError(LS(refusal));
    };
    const auto answered = [failed](Event& event) {
        const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
        if (reply.child("status").text() != "1") return failed(reply.child("statusMessage").text());
        PaymentHelper::finish();
    };
    const WebserverRequest::Function lost(QuickBuyInfo::None(), [failed](Event&) { failed("no answer"); });
    request.send(std::move(variables), {QuickBuyInfo::None(), answered}, lost, lost);
}

// --- those who tell the web server themselves ---

void ThimbleckHelper::showPayment(int orderID, Prod& prod) {
    ProcessingNotice::show();
    askPage("thimbleckBuy",
            Json::object({{"kvOrderID", orderID}, {"kvSku", prod.idprod}, {"kvPayCents", prod.stPayCents()}}),
            {{"thimbleckPaymentCallback", [](const Json& answer) {
                  ProcessingNotice::close();
                  if (answer.has("errors")) return showPartnerError(LS(answer["errors"].text()));
                  showCheckoutSuccess();
                  PaymentHelper::finish();
              }}});
}

void OstrelPaymentHelper::showPayment(int orderID, Prod&) {
    askPage(
        "ostrelBuy", orderID,
        {{"ostrelPaymentSuccessCallback", [](const Json&) { PaymentHelper::finish(); }},
         {"ostrelPaymentFailCallback", [](const Json&) { showPartnerError(LS("paymentchoice.checkout_error.title")); }},
         {"ostrelPaymentCancelCallback", [](const Json&) { DialogPayment::close(); }}});
}

void BrackwellPaymentHelper::showPayment(int orderID, Prod& prod) {
    askPage("brackwellBuy",
            Json::object({{"name", prod.stDescription},
                          {"description", prod.stBillingDescription},
                          {"icon", Interface::imagePathOffset() + "i/t/external/Gem.png"},
                          {"currency", "usd"},
                          {"amount", prod.stPayCents()},
                          {"transactionid", orderID}}),
            {{"brackwellPaymentCallback", [](const Json& answer) {
                  if (answer.has("errors")) return showPartnerError(answer["errors"].text());
                  PaymentHelper::finish();
              }}});
}

// --- those whose orders we complete ---

void SallowmereHelper::showPayment(int orderID, Prod& prod) {
    const auto paid = [orderID](const Json& purchase) {
        FormVariables variables;
        for (const auto& [name, value] : purchase.members()) variables.emplace_back(name, value.text());
        variables.emplace_back("orderID", std::to_string(orderID));
        completeOrder(WebserverRequest::kPaymentSallowmere, std::move(variables),
                      "Finance.Servlets.sallowmere.transaction_error");
    };
    askPage("sallowmereStartPurchase", std::to_string(prod.gemsNow) + "gems", {{"sallowmerePurchaseComplete", paid}});
}

void FarrowlineHelper::showPayment(int orderID, Prod& prod) {
    const auto paid = [orderID](const Json& answer) {
        completeOrder(WebserverRequest::kPaymentFarrowlineQuillet,
                      {{"quillet_code", answer["quilletCode"].text()}, {"orderId", std::to_string(orderID)}},
                      "paymentchoice.checkout_error.unknown");
    };
    askPage("farrowlineShowItem", Json::object({{"item", std::to_string(prod.idprod)}}),
            {{"farrowlineRedeemCode", paid}});
}

void DrummockHelper::showPaymentDialog(int orderID, Prod& prod) {
    const auto paid = [orderID](const Json& answer) {
        if (!answer["success"].flag()) return;  // the player closed the window
        completeOrder(WebserverRequest::kPaymentDrummock, {{"orderID", std::to_string(orderID)}},
                      "paymentchoice.checkout_error.unknown");
    };
    askPage("drummockPurchaseItems", Json::object({{"identifier", prod.idprod}, {"data", orderID}}),
            {{"drummockPurchaseResult", paid}});
}

static void showWindowBlocked() {
    GoogleTrack::track("PaymentDialogCheckout_Error_YARRICK_start_popup");
    const auto help = [](EventDlbClick&) { URLHelper::openWindow(Kworld::current().popupBlockSupportURL()); };
    make<DialogMessageBox>(LS("paymentchoice.checkout_error.title"), LS("paymentchoice.checkout_error.popupblocker"),
                           DialogBase2::Dlbs{make<Dlb>(LS("profile.friends.banner.coins.button"),
                                                       Dlb::Function(QuickBuyInfo::None(), help)),
                                             DialogBase2::createDlbClose()},
                           400)
        ->showModal();
}

void YarrickHelper::showPayment(int orderID, Prod& prod) {
    const auto ended = [orderID](const Json& answer) {
        constexpr int kPaid = 200, kWindowClosed = 475;
        const int status = int(answer["statusCode"].integer());
        if (status == kWindowClosed) return showWindowBlocked();
        if (status != kPaid) {
            GoogleTrack::track("PaymentDialogCheckout_Error_YARRICK_start");
            return showPartnerError(answer["statusText"].text());
        }
        completeOrder(WebserverRequest::kPaymentYarrick,
                      {{"orderID", std::to_string(orderID)},
                       {"yarrickOrderId", answer["orderId"].text()},
                       {"gameSessionId", answer["sessionId"].text()},
                       {"playerId", answer["playerId"].text()}},
                      "Finance.Servlets.yarrick.transaction_error");
    };
    askPage("yarrickStartTransaction",
            Json::object({{"price", prod.stSortPrice},
                          {"item", std::to_string(prod.idprod) + "_" + std::to_string(orderID)},
                          {"description", prod.stDescription}}),
            {{"yarrickTransactionEnded", ended}});
}

// --- who it is ---

static void (*partnerFor(int kpayid))(int orderID, Prod& prod) {
    const Kenv& env = Kenv::current();
    if (env == Kenv::Drummock) return &DrummockHelper::showPaymentDialog;
    if (kpayid == Kpayid::FarrowlineCoins) return &FarrowlineHelper::showPayment;
    if (env == Kenv::Yarrick) return &YarrickHelper::showPayment;
    if (env == Kenv::TollimarSallowmere) return &SallowmereHelper::showPayment;
    if (kpayid == Kpayid::Brackwell) return &BrackwellPaymentHelper::showPayment;
    if (kpayid == Kpayid::Ostrel) return &OstrelPaymentHelper::showPayment;
    if (kpayid == Kpayid::Thimbleck) return &ThimbleckHelper::showPayment;
    return nullptr;
}

bool payAtPartner(int kpayid, int orderID, Prod& prod) {
    const auto pay = partnerFor(kpayid);
    if (!pay) return false;
    ProcessingNotice::close();
    pay(orderID, prod);
    return true;
}

}  // namespace zantalia
