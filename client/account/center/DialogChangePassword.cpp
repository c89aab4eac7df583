#include "client/account/center/DialogChangePassword.h"

#include "client/account/center/AcsettingTextEmail.h"
#include "client/model/Player.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

using namespace runtime;

DialogChangePassword::DialogChangePassword(const Player& player)
    : DialogMessageBox(LS("account.password.title"), LS("account.password.change", shownAddress(player)),
                       Dlbs{make<Dlb>(LS("account.cpass"), nullptr, false), createDlbNegative(LS("account.cancel"))},
                       480),
      user_(player.getUserID()) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogChangePassword::onSubmit);
}

void DialogChangePassword::onSubmit() {
    const WebserverRequest::Function failed(this, &DialogChangePassword::onError);
    WebserverRequest::kForgotPassword.send({{"user_id", std::to_string(user_)}}, {this, [this] { close(); }}, failed,
                                           failed);
    enableUserEntry(false);
}

void DialogChangePassword::enableUserEntry(bool fEnable) {
    for (const Ref<Dlb>& dlb : rgdlb) {
        showDlb(dlb.get(), fEnable);
        enableDlb(dlb.get(), fEnable);
    }
}

void DialogChangePassword::onError() {
    close();
    make<DialogMessageBox>(LS("dialog.title_error"), LS("boot.error.connection"))->showModal();
}

}  // namespace zantalia
