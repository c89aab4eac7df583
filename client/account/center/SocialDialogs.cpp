#include "client/account/center/SocialDialogs.h"

#include "client/account/SaveRules.h"
#include "client/account/center/DialogGetEmail.h"
#include "client/account/mergeAccount.h"
#include "client/boot/Kenv.h"
#include "client/core/text/HelperString.h"
#include "client/model/Pcache.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

DialogDisconnectFBUser::DialogDisconnectFBUser()
    : DialogMessageBox(
          LS("account.disconnect.title", ZTFacebook::getInstance().stName()),
          LS("account.disconnect.text", ZTFacebook::getInstance().stName()),
          Dlbs{createDlbYes([](EventDlbClick&) { ZTFacebook::getInstance().unlinkAccount(); }), createDlbNo()}) {}

DialogFbError::DialogFbError(const std::string& stkeyError)
    : DialogMessageBox(LS("dialog.title_error"), LS(stkeyError, ZTFacebook::getInstance().stName())) {}

// --- a sign-in of one's own ---

DialogRegisterFBUser::Fields DialogRegisterFBUser::makeFields() {
    const auto entry = [](const char* name) {
        const auto field = buildTextEntry(
            260, 24, false, false, std::nullopt, TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::Ink));
        field->setName(name);
        return field;
    };
    const Fields fields{entry("email"), entry("password"),
                        TextHelper::buildWrappedText(
                            TextHelper::setFormat(13, Klocalefont::BOLD, DialogGetEmail::errorColor()), FS(" "), 260)};
    fields.password->setDisplayAsPassword(true);
    return fields;
}

DialogRegisterFBUser::DialogRegisterFBUser() : DialogRegisterFBUser(makeFields()) {}

DialogRegisterFBUser::DialogRegisterFBUser(const Fields& fields)
    : DialogMessageBox(
          LS("account.fbregister"),
          DialogRows{LS("account.fbregister.dialog.generic", Kenv::current().displayName()), 8, LS("Your Email"), 2,
                     DialogRows::Row(Ref<DisplayObject>(fields.email)), 6, LS("New Password"), 2,
                     DialogRows::Row(Ref<DisplayObject>(fields.password)), 6,
                     DialogRows::Row(Ref<DisplayObject>(fields.error))},
          Dlbs{make<Dlb>(LS("shell.approve.submit"), nullptr, false), createDlbNegative(LS("emailverify.cancel"))},
          340),
      fields_(fields) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogRegisterFBUser::onSubmit);
}

void DialogRegisterFBUser::onSubmit() {
    const std::string email = HelperString::trim(fields_.email->text()), password = fields_.password->text();
    SaveRules::Fault fault = SaveRules::newPassword(password, Pcache::playerMe()->getName());
    if (SaveRules::email(email)) fault = {email.empty() ? "fx.login.email.missing" : "fx.login.email.invalid"};
    if (fault) return fields_.error->setText(LS(fault.key, fault.limit));
    enableDlb(rgdlb[0].get(), false);
    mergeAccount(email, password, {this, &DialogRegisterFBUser::onMerged});
}

void DialogRegisterFBUser::onMerged(bool fAnswered, const std::string& refusal) {
    if (fAnswered && refusal.empty()) return close();
    enableDlb(rgdlb[0].get(), true);
    fields_.error->setText(!fAnswered                   ? LS("boot.error.connection")
                           : refusal.starts_with("fx.") ? LS(refusal)
                                                        : FS(refusal));
}

}  // namespace zantalia
