#include "client/payment/partners/DrummockHelper.h"

#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/payment/partners/PartnerOrder.h"
#include "client/shell/ServerNews.h"

namespace zantalia {

using runtime::Json;

namespace {

struct DrummockUser {
    std::string name, id, token;
    bool isGuest = false, fKnown = false;
};
DrummockUser& drummockUser() {
    static auto& known = *new DrummockUser;
    return known;
}
const PlayerReset::Entry kForgetDrummock([] { drummockUser() = {}; });

const ServerNews::Entry kConnectDrummock(MsgTag::kTagMessageAcceptedConnection, [](Shell&, const MessageBody&) {
    if (Kenv::current() == Kenv::Drummock && !drummockUser().fKnown) DrummockHelper::connect();
});

}  // namespace

void DrummockHelper::connect() {
    PartnerPage::registerCallback("drummockConnected", [](const Json& services) {
        drummockUser() = {
            .name = services["username"].text(),
            .id = services["userId"].text(),
            .token = services["gameAuthToken"].text(),
            .isGuest = services["isGuest"].flag(),
            .fKnown = true};
        Output::hide(drummockUser().token);
        sendStat(DrummockStat::initialized, 1);
    });
    PartnerPage::call("drummockConnect");
}

const std::string& DrummockHelper::userName() { return drummockUser().name; }
const std::string& DrummockHelper::userId() { return drummockUser().id; }
const std::string& DrummockHelper::userToken() { return drummockUser().token; }
bool DrummockHelper::isGuest() { return drummockUser().isGuest; }

void DrummockHelper::sendStat(const DrummockStat& stat, int value) {
    const std::string what = std::string(stat.getName()) + " " + std::to_string(value);
    if (!drummockUser().fKnown)
        return Output::trace("Drummock stat " + what + " is not sent: its interface is not there yet");
    Output::trace("Submitting Drummock stat " + what);
    PartnerPage::call("drummockSubmitStat", Json::object({{"name", stat.getName()}, {"value", value}}));
}

void DrummockHelper::showPaymentDialog(int orderID, Prod& product) {
    const auto paid = [orderID](const Json& answer) {
        Output::trace("Drummock's answer for order " + std::to_string(orderID) + ": " + answer.write());
        if (!answer["success"].flag()) return;  // the player closed the window
        PartnerOrder::complete(WebserverRequest::kPaymentDrummock, {{"orderID", std::to_string(orderID)}},
                               "paymentchoice.checkout_error.unknown", &PartnerOrder::paid);
    };
    PartnerOrder::ask("drummockPurchaseItems", Json::object({{"identifier", product.idprod}, {"data", orderID}}),
                      {{"drummockPurchaseResult", paid}});
}

void DrummockHelper::showMobileDialog() { PartnerPage::call("drummockShowCreditPurchaseDialog", "mobile"); }
void DrummockHelper::showOfferDialog() { PartnerPage::call("drummockShowCreditPurchaseDialog", "offers"); }

}  // namespace zantalia
