// The rows about membership and card, which the web server keeps.
#include "client/account/center/AcsettingTextEmail.h"
#include "client/account/center/DialogGetEmail.h"
#include "client/account/center/panels.h"
#include "client/boot/Interface.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/payment/QuickBuyInfo.h"
#include "client/protocol/JspPosts.h"
#include "client/ui/ask.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

AcpanelUserSettings::Rows AcpanelUserSettings::changeCard() {
    return {make<AcsettingAction>(
        LS("account.ccChange.button"), Acsetting::Words{LS("account.ccChange.text")}, Callback<void()>(this, [this] {
            Interface::navigateToUrl(Interface::secureHostPathOffset() + "members/finance/paymentForm.jsp?orderID=" +
                                     std::to_string(player_->getCreditCardSubscriptionOrderID()));
        }))};
}

// --- the end of a membership's renewal ---

// The reply may say it at any depth.
static void onMembershipCancelled(Event& event, const Callback<void()>& stopped) {
    const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
    const auto textOf = [&](const char* name) {
        const std::vector<Xml> found = reply.descendants(name);
        return found.empty() ? "" : found.front().text();
    };
    const std::string status = textOf("status"), message = textOf("statusMessage");
    Output::trace("Delete Membership Response: " + status + ":" + message);
    if (!reply) return inform(LS("account.memberdelete.error"), LS("account.memberdelete.error.session"));
    if (status != "1") return inform(LS("account.memberdelete.error"), FS(message));
    stopped();
    inform(LS("account.memberdelete.ok_title"), LS("account.memberdelete.ok"));
}

// The player hears it wherever he is. The window that says when it renews is made anew if it is still there.
void AcpanelUserSettings::sendCancellation(FormVariables variables) {
    const Callback<void()> stopped(this, [this] {
        if (stage()) SystemLink::navigateTo("account/settings");
    });
    const WebserverRequest::Function answered(
        player_, [stopped](Event& event) { onMembershipCancelled(event, stopped); });
    WebserverRequest::kRequestSubscriptionCancel.send(std::move(variables), answered, answered, answered);
}

AcpanelUserSettings::Rows AcpanelUserSettings::cancelMembership() {
    return {make<AcsettingAction>(LS("account.memberdelete.button"), Acsetting::Words{LS("account.canmem")},
                                  Callback<void()>(this, &AcpanelUserSettings::askWhetherToCancel))};
}

void AcpanelUserSettings::askWhetherToCancel() {
    if (fHasAddress(*player_)) {
        return ask(LS("account.memberdelete.title"), LS("account.memberdelete.text", shownAddress(*player_)),
                   {this, [this] { sendCancellation({}); }});
    }
    const auto send = [this](const std::string& email) { sendCancellation({{"email", email}}); };
    make<DialogGetEmail>(DialogGetEmail::Function(this, send))->showModal();
}

// --- the card ---

AcpanelUserSettings::Rows AcpanelUserSettings::removeCard() {
    const auto remove = [this] {
        const Callback<void()> hide(this, [this] { this->remove(*card_); });
        JspPosts::removeQuickBuy(
            {player_, [hide](Event& event) { onCardRemoved(event.targetAs<HttpRequest>()->text(), hide); }});
    };
    return {make<AcsettingAction>(
        LS("account.ccRemove.button"), Acsetting::Words{LS("account.removeCC.text")},
        Callback<void()>(this, [this, remove] {
            ask(LS("account.ccRemove.title"), LS("account.removeCC.text2"), {this, remove});
        }))};
}

// The player hears it wherever he is; the row goes if it is still there.
void AcpanelUserSettings::onCardRemoved(const std::string& reply, const Callback<void()>& hide) {
    std::string error;
    const Json json = Json::parse(reply, &error);
    if (!error.empty()) return Output::trace("Delete CreditCard Response: " + reply);
    if (json["statusMessage"].text() != "OK") return;
    QuickBuyInfo::clearQuickBuyInfo();
    inform(LS("account.ccRemove.ok_title"), LS("account.ccRemove.ok"));
    hide();
}

}  // namespace zantalia
