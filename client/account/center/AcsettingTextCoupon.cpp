#include "client/account/center/AcsettingTextCoupon.h"

#include "client/boot/Interface.h"
#include "client/core/web/SystemLink.h"
#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"
#include "client/ui/WaitBox.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

AcsettingTextCoupon::AcsettingTextCoupon(Ref<SMessengerAccountCenter> smessenger)
    : AcsettingText({.emptyHint = LS("account.ecoup"), .cchMax = 32}), smessenger_(std::move(smessenger)) {
    onSubmit_ = {this, &AcsettingTextCoupon::onSubmitCoupon};
    addDescriptionAndHelp({.description = LS("account.hcoup")});
    buttonSubmit->setVisible(false);
    const WebserverRequest::Function answered(this, &AcsettingTextCoupon::onNewsletterCheck);
    WebserverRequest::kNewsletterCheck.send({}, answered, answered, answered);
}

// "newsletter=true"
void AcsettingTextCoupon::onNewsletterCheck(Event& event) {
    const std::string reply = event.targetAs<HttpRequest>()->text();
    const std::size_t value = reply.find('=');
    fNewsletter_ = value != reply.npos &&
                   reply.substr(value + 1, reply.find('=', value + 1) - value - 1).find("true") != reply.npos;
    Output::trace(std::string("fNewsletter:") + (fNewsletter_ ? "true" : "false") + " servlet response " + reply);
    buttonSubmit->setVisible(true);
}

void AcsettingTextCoupon::onSubmitCoupon() {
    if (stValue().empty()) return;
    const bool fToolbar =
        Interface::isJavaScriptAvailable() && Interface::call("conduitToolbarInstalled").value_or("") == "true";
    smessenger_->sendUseCoupon(stValue(), fToolbar, fNewsletter_,
                               WaitBox::until<ParamsReceiveUseCoupon>({this, &AcsettingTextCoupon::onCouponMessage}));
}

void AcsettingTextCoupon::onCouponMessage(ParamsReceiveUseCoupon& params) {
    inform(LS(params.fAccepted ? "account.coupon_accept" : "account.coupon_deny"), FS(params.message));
    if (!params.fAccepted) return;
    setStValue("");
    SystemLink::navigateTo("invalidateinventory");
}

}  // namespace zantalia
