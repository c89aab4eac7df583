#include "client/payment/partners/YarrickHelper.h"

#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/NativeProperties.h"
#include "client/payment/QuickBuyInfo.h"
#include "client/payment/partners/PartnerOrder.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

using namespace runtime;

namespace {

struct YarrickSession : PartnerSession {
    YarrickSession() : PartnerSession(&YarrickSession::connect) {}
    static void connect();
    std::string sessionId, playerId;
};

Ref<YarrickSession>& yarrick() {
    static auto& yarrick = *new Ref<YarrickSession>;
    if (!yarrick) yarrick = make<YarrickSession>();
    return yarrick;
}
const PlayerReset::Entry kEndYarrick([] { yarrick() = nullptr; });

// The secret is for the partner alone.
void YarrickSession::connect() {
    PartnerPage::registerCallback("yarrickSession", [](const Json& sdk) {
        yarrick()->sessionId = sdk["sessionId"].text();
        yarrick()->playerId = sdk["playerId"].text();
        Output::hide(yarrick()->sessionId);
        Output::trace("Yarrick " + sdk["sdkVersion"].text() +
                      (sdk["microtransactionsSupported"].flag() ? ", sells" : ", doesn't sell"));
        yarrick()->begun();
    });
    PartnerPage::call("yarrickBeginGameSession", Json::object({{"gameSecret", NativeProperties::kYarrickSecret}}));
}

void showWindowBlocked() {
    GoogleTrack::track("PaymentDialogCheckout_Error_YARRICK_start_popup");
    const auto help = [](EventDlbClick&) { URLHelper::openWindow(Kworld::current().popupBlockSupportURL()); };
    make<DialogMessageBox>(
        LS("paymentchoice.checkout_error.title"), LS("paymentchoice.checkout_error.popupblocker"),
        DialogBase2::Dlbs{
            make<Dlb>(LS("profile.friends.banner.coins.button"), Dlb::Function(QuickBuyInfo::None(), help)),
            DialogBase2::createDlbClose()},
        400)
        ->showModal();
}

void onTransaction(int orderID, const Json& answer) {
    constexpr int kPaid = 200, kWindowClosed = 475;
    const int status = int(answer["statusCode"].integer());
    Output::trace("Yarrick's answer for order " + std::to_string(orderID) + ": " + std::to_string(status));
    if (status == kWindowClosed) return showWindowBlocked();
    if (status != kPaid) {
        GoogleTrack::track("PaymentDialogCheckout_Error_YARRICK_start");
        return PartnerOrder::showError(FS(answer["statusText"].text()));
    }
    PartnerOrder::complete(
        WebserverRequest::kPaymentYarrick,
        {{"orderID", std::to_string(orderID)},
         {"yarrickOrderId", answer["data"]["orderId"].text()},
         {"gameSessionId", yarrick()->sessionId},
         {"playerId", yarrick()->playerId}},
        "Finance.Servlets.yarrick.transaction_error", &PartnerOrder::paid);
}

}  // namespace

void YarrickHelper::begin() { yarrick()->begin(); }

void YarrickHelper::showPayment(int orderID, Prod& prod) {
    const Json purchase = Json::object(
        {{"price", prod.sortPrice},
         {"item", std::to_string(prod.idprod) + "_" + std::to_string(orderID)},
         {"description", prod.description}});
    yarrick()->whenBegun([orderID, purchase] {
        PartnerOrder::ask(
            "yarrickStartTransaction", purchase,
            {{"yarrickTransactionEnded", [orderID](const Json& answer) { onTransaction(orderID, answer); }}});
    });
}

}  // namespace zantalia
