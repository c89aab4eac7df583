#include "client/account/center/AcsettingTextCoupon.h"

#include "client/boot/Interface.h"
#include "client/core/helpers/SystemLink.h"
#include "client/diag/Output.h"
#include "client/protocol/WebserverRequest.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

using namespace runtime;

AcsettingTextCoupon::AcsettingTextCoupon(Ref<SMessengerAccountCenter> smessenger)
    : AcsettingText({.stEmptyHint = LS("account.ecoup"), .cchMax = 32}), _smessenger(std::move(smessenger)) {
    functionOnSubmit = {this, &AcsettingTextCoupon::onSubmitCoupon};
    addDescriptionAndHelp({.stDescription = LS("account.hcoup")});
    buttonSubmit->setVisible(false);
    const WebserverRequest::Function answered(this, &AcsettingTextCoupon::onNewsletterCheck);
    WebserverRequest::kNewsletterCheck.send({}, answered, answered, answered);
}

// "newsletter=true"
void AcsettingTextCoupon::onNewsletterCheck(Event& event) {
    const std::string reply = event.targetAs<HttpRequest>()->text();
    const std::size_t value = reply.find('=');
    _fNewsletter = value != reply.npos &&
                   reply.substr(value + 1, reply.find('=', value + 1) - value - 1).find("true") != reply.npos;
    Output::trace(std::string("fNewsletter:") + (_fNewsletter ? "true" : "false") + " servlet response " + reply);
    buttonSubmit->setVisible(true);
}

void AcsettingTextCoupon::onSubmitCoupon() {
    if (stValue().empty()) return;
    const bool fToolbar =
        Interface::isJavaScriptAvailable() && Interface::call("conduitToolbarInstalled").value_or("") == "true";
    _smessenger->sendUseCoupon(stValue(), fToolbar, _fNewsletter,
                               WaitBox::until<ParamsReceiveUseCoupon>({this, &AcsettingTextCoupon::onCouponMessage}));
}

void AcsettingTextCoupon::onCouponMessage(ParamsReceiveUseCoupon& params) {
    make<DialogMessageBox>(LS(params.fAccepted ? "account.coupon_accept" : "account.coupon_deny"), FS(params.stMessage))
        ->showModal();
    if (!params.fAccepted) return;
    setStValue("");
    SystemLink::navigateTo("invalidateinventory");
}

}  // namespace zantalia
