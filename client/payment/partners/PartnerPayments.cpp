#include "client/payment/partners/PartnerPayments.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/diag/Output.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/Kpayid.h"
#include "client/payment/partners/DrummockHelper.h"
#include "client/payment/partners/PartnerOrder.h"
#include "client/payment/partners/SallowmereHelper.h"
#include "client/payment/partners/YarrickHelper.h"

namespace zantalia {

using runtime::Json;

void ThimbleckHelper::showPayment(int orderID, Prod& prod) {
    ProcessingNotice::show(ProcessingNotice::Closable::Yes);
    PartnerOrder::ask(
        "thimbleckBuy",
        Json::object({{"kvOrderID", orderID}, {"kvSku", prod.idprod}, {"kvPayCents", prod.stPayCents()}}),
        {{"thimbleckPaymentCallback", [](const Json& answer) {
              ProcessingNotice::close();
              if (answer.has("errors")) return PartnerOrder::showError(LS(answer["errors"].text()));
              PartnerOrder::paid();
          }}});
}

void OstrelPaymentHelper::showPayment(int orderID, Prod&) {
    PartnerOrder::ask(
        "ostrelBuy", orderID,
        {{"ostrelPaymentSuccessCallback", [](const Json&) { PartnerOrder::paid(); }},
         {"ostrelPaymentFailCallback",
          [](const Json&) { PartnerOrder::showError(LS("paymentchoice.checkout_error.title")); }},
         {"ostrelPaymentCancelCallback", [](const Json&) { DialogPayment::close(); }}});
}

void BrackwellPaymentHelper::showPayment(int orderID, Prod& prod) {
    PartnerOrder::ask(
        "brackwellBuy",
        Json::object({{"name", prod.description},
                      {"description", prod.billingDescription},
                      {"icon", Interface::imagePathOffset() + "i/t/external/Gem.png"},
                      {"currency", "usd"},
                      {"amount", prod.stPayCents()},
                      {"transactionid", orderID}}),
        {{"brackwellPaymentCallback", [](const Json& answer) {
              if (answer.has("errors")) return PartnerOrder::showError(FS(answer["errors"].text()));
              PartnerOrder::paid();
          }}});
}

// --- a code for each purchase ---

// How the partner knows the game.
static Json farrowlineGame() {
    const std::string game =
        Kenv::current().fTollimar() ? "tollimar"
        : Kworld::current().fZantalia()
            ? "zantalia"
            : "dazmora";
    return Json::object(
        {{"partnerName", "korvane"},
         {"siteName", game + "_v1"},
         {"gameName", game},
         {"userId", std::to_string(Interface::userID())}});
}

void FarrowlineHelper::showPayment(int orderID, Prod& prod) {
    const auto paid = [orderID](const Json& answer) {
        PartnerOrder::complete(
            WebserverRequest::kPaymentFarrowlineQuillet,
            {{"quillet_code", answer["quilletCode"].text()}, {"orderId", std::to_string(orderID)}},
            "paymentchoice.checkout_error.unknown", [answer] {
                PartnerOrder::paid();
                PartnerPage::call("farrowlineRedemptionComplete", answer);
            });
    };
    Json item = farrowlineGame();
    item.set("item", std::to_string(prod.idprod));
    PartnerOrder::ask("farrowlineShowItem", item,
                      {{"farrowlineRedeemCode", paid},
                       {"farrowlineClosed", [](const Json&) { Output::trace("Farrowline's window was closed"); }}});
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
    Output::trace("Attempting to pop up payment dialog with productID: " + std::to_string(prod.idprod));
    pay(orderID, prod);
    return true;
}

void preparePartner() {
    if (Kenv::current() == Kenv::Yarrick) YarrickHelper::begin();
    if (Kenv::current() == Kenv::TollimarSallowmere) SallowmereHelper::inititialize();
}

}  // namespace zantalia
