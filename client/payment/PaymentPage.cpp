/*
 * Leads the player to a payment page in the browser. When the settings name no address to ask, the
 * page's own address is opened at once; otherwise a POST request fetches it behind a wait box.
 * Both ways meet in openAt, which checks the address before the browser gets it and shows an error
 * if the check fails.
 */
#include "client/payment/PaymentPage.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/web/URLHelper.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/partners/PartnerOrder.h"
#include "client/shell/ShellSettings.h"
#include "client/ui/WaitBox.h"
#include "runtime/HttpRequest.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

static void openAt(const std::string& address) {
    if (!URLHelper::fMayOpen(address)) return PartnerOrder::showError(LS("paymentchoice.checkout_error.unreached"));
    Interface::navigateToUrl(address);
    ProcessingNotice::goOnInBrowser(LS("paymentchoice.page.title"), LS("paymentchoice.page"));
}

// Whoever reads a session in an address is that player: he signs in there himself.
static std::string addressOf(const ShellSettings& settings) {
    const std::string page = settings.paymentURL();
    return page.ends_with("loginRedirect.jsp") ? page + "?env=home&navigateTo=payment" : page;
}

// Some partners are asked first where to go.
void openPaymentPage(const ShellSettings& settings) {
    if (settings.getPaymentURL().empty()) return openAt(addressOf(settings));
    const Ref<WaitBox> wait = WaitBox::open({.fGame = false});
    const auto onEnd = [wait = wait.get()](Event& event) {
        // When end() gives false, the answer is dropped and no page opens.
        if (!wait->end(WaitBox::End::Answered)) return;
        const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
        // Failed requests come through here as well: whatever lacks a status of 1 becomes an empty
        // address, left to the check in openAt.
        openAt(reply.child("status").text() == "1" ? reply.child("paymentURL").text() : "");
    };
    const auto request = make<HttpRequest>(settings.getPaymentURL(), HttpMethod::Post);
    request->setVariables({{"env", Kenv::current().toString()}, {"recipientID", "0"}});
    for (const char* end : {"complete", "ioError", "securityError"}) request->listen(end, wait, onEnd);
    request->startUnattended();
}

}  // namespace zantalia
