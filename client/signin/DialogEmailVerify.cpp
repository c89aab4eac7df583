#include "client/signin/DialogEmailVerify.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/model/Pcache.h"
#include "client/protocol/JspPosts.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/ask.h"
#include "runtime/DeviceKeys.h"

namespace zantalia {

using runtime::make;

static constexpr int kEmailDialogWidth = 360;

DialogEmailVerify::DialogEmailVerify(bool isYoung)
    : DialogEmailVerify(
          isYoung, buildTextEntry(kEmailDialogWidth - 32, 24, false, false, FS(HelperLoginData::ownEmail()))) {}

DialogEmailVerify::DialogEmailVerify(bool isYoung, Ref<LocaleTextField> address)
    : DialogMessageBox(
          LS("dialog.title_confirm"),
          {LS(isYoung ? "emailverify.title1young" : "emailverify.title1"), Ref<runtime::DisplayObject>(address)},
          Dlbs{make<Dlb>(LS("shell.approve.submit"), nullptr, false), createDlbNegative(LS("emailverify.cancel"))},
          kEmailDialogWidth),
      isYoung_(isYoung),
      address_(std::move(address)) {
    address_->setName("emailAddress");
    takesAddress(*address_);
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogEmailVerify::onSubmit);
}

void DialogEmailVerify::onSubmit() {
    const std::string address = HelperString::trim(address_->text());
    if (!HelperString::isEmailValid(address)) {
        return inform(LS("dialog.title_error"), LS("fx.login.email.invalid"));
    }
    const auto lost = [] { inform(LS("dialog.title_error"), LS("boot.error.connection")); };
    const auto sent = [fYoung = isYoung_] {
        inform(LS("dialog.title_confirm"),
               LS(fYoung ? "account.verification_message_young3" : "account.verification_message3"));
    };
    close();
    JspPosts::sendPasscodeRequest(address, {Pcache::playerMe(), sent}, {Pcache::playerMe(), lost});
}

}  // namespace zantalia
