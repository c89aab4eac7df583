#include "client/payment/partners/SallowmereHelper.h"

#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/model/NativeProperties.h"
#include "client/payment/partners/PartnerOrder.h"

namespace zantalia {

using namespace runtime;

namespace {

struct SallowmereSession : PartnerSession {
    SallowmereSession() : PartnerSession(&SallowmereSession::connect) {}
    static void connect();
    void onAnswer(const std::string& method, const Json& data);
    void complete(const Json& purchase);

    std::string wrappingID;  // the game's number there
    int orderID = 0;
};

Ref<SallowmereSession>& sallowmere() {
    static auto& sallowmere = *new Ref<SallowmereSession>;
    if (!sallowmere) sallowmere = make<SallowmereSession>();
    return sallowmere;
}
const PlayerReset::Entry kEndSallowmere([] { sallowmere() = nullptr; });

void logSallowmere(const std::string& what, const Json& answer) {
    Output::trace("[SallowmereHelper] " + what + " " + answer["method"].text() + " " + answer["data"].write());
}

void SallowmereSession::connect() {
    PartnerPage::registerCallback("sallowmereAnswer", [](const Json& answer) {
        logSallowmere("answer", answer);
        sallowmere()->onAnswer(answer["method"].text(), answer["data"]);
    });
    PartnerPage::registerCallback("sallowmereError", [](const Json& answer) {
        logSallowmere("error for order " + std::to_string(sallowmere()->orderID), answer);
    });
    PartnerPage::call("sallowmereConnect");
}

void SallowmereSession::onAnswer(const std::string& method, const Json& data) {
    if (method == "init") return PartnerPage::call("sallowmereGetWrappingID");
    if (method == "purchaseComplete") return complete(data);
    if (method != "getWrappingID") return;
    wrappingID = data["wrappingID"].text();
    begun();
}

void SallowmereSession::complete(const Json& purchase) {
    FormVariables variables;
    for (const auto& [name, value] : purchase.members()) variables.emplace_back(name, value.text());
    variables.emplace_back("orderID", std::to_string(orderID));
    variables.emplace_back("wrappingID", wrappingID);
    PartnerOrder::complete(WebserverRequest::kPaymentSallowmere, std::move(variables),
                           "Finance.Servlets.sallowmere.transaction_error", &PartnerOrder::paid);
}

}  // namespace

void SallowmereHelper::inititialize() { sallowmere()->begin(); }

void SallowmereHelper::showPayment(int orderID, Prod& prod) {
    sallowmere()->orderID = orderID;
    const std::string pack = NativeProperties::kSallowmerePrefix + std::to_string(prod.gemsNow) + "gems";
    sallowmere()->whenBegun([pack] { PartnerOrder::ask("sallowmereStartPurchase", pack, {}); });
}

}  // namespace zantalia
