#include "client/payment/partners/PartnerOrder.h"

#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/PaymentHelper.h"
#include "client/protocol/UntilAnswered.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

void PartnerOrder::showError(const FString& text) { inform(LS("paymentchoice.checkout_error.title"), text); }

// Whoever pays for a present has nothing to look at: he reads whom to ask.
static void showUnknown(const char* own) {
    PaymentHelper::updateGems();  // perhaps they have come all the same
    PartnerOrder::showError(FS(PaymentHelper::wordsFor(PaymentHelper::kUnknownOutcome, own)));
}

void PartnerOrder::ask(const char* function, const Json& purchase,
                       const std::vector<std::pair<const char*, PartnerPage::Function>>& answers) {
    if (!PartnerPage::fThere()) {
        ProcessingNotice::close();
        return showError(LS("paymentchoice.checkout_error.not_here"));
    }
    for (const auto& [name, onAnswer] : answers) PartnerPage::registerCallback(name, onAnswer);
    PartnerPage::registerCallback(PartnerPage::kUnreached, [asked = std::string(function)](const Json& which) {
        if (which.text() != asked) return;  // nobody waits for it
        ProcessingNotice::close();
        showError(LS("paymentchoice.checkout_error.unreached"));
    });
    PartnerPage::registerCallback(PartnerPage::kUnanswered, [asked = std::string(function)](const Json& which) {
        if (which.text() != asked) return;
        ProcessingNotice::close();
        showUnknown("paymentchoice.checkout_error.unknown");
    });
    PartnerPage::call(function, purchase);
}

void PartnerOrder::paid() {
    showCheckoutSuccess();
    PaymentHelper::finish();
}

void PartnerOrder::complete(WebserverRequest& request, FormVariables variables, const char* refusal,
                            const std::function<void()>& onPaid) {
    const auto failed = [refusal](const std::string& why) {
        Output::trace("The partner's payment was not completed: " + why);
        GoogleTrack::track("PaymentDialogCheckout_Error");
        showUnknown(refusal);
    };
    const auto answered = [failed, onPaid](Event& event) {
        const Xml reply = Xml::parse(event.targetAs<HttpRequest>()->text());
        if (reply.child("status").text() != "1") return failed(reply.child("statusMessage").text());
        onPaid();
    };
    sendUntilAnswered(request, std::move(variables), {QuickBuyInfo::None(), answered},
                      {QuickBuyInfo::None(), [failed](Event&) { failed("no answer"); }});
}

// --- before the first purchase ---

void PartnerSession::begin() {
    if (fBegun_ || !PartnerPage::fThere()) return;
    PartnerPage::registerCallback(PartnerPage::kUnreached, [](const Json&) {});  // who buys begins it anew
    connect_();
}

void PartnerSession::begun() {
    fBegun_ = true;
    patience_ = nullptr;
    const auto pay = std::exchange(pay_, nullptr);
    const bool fWanted = pay && ProcessingNotice::isShown();
    if (!fWanted) return;
    ProcessingNotice::close();
    pay();
}

void PartnerSession::whenBegun(std::function<void()> pay) {
    if (fBegun_) return pay();
    if (!PartnerPage::fThere()) return PartnerOrder::showError(LS("paymentchoice.checkout_error.not_here"));
    pay_ = std::move(pay);
    patience_ = make<Timer>(kPatience, 1, Listener(this, &PartnerSession::giveUp));
    patience_->start();
    ProcessingNotice::show(ProcessingNotice::Closable::Yes);
    begin();
}

void PartnerSession::giveUp() {
    pay_ = nullptr;
    ProcessingNotice::close();
    PartnerOrder::showError(LS("paymentchoice.checkout_error.not_here"));
}

}  // namespace zantalia
