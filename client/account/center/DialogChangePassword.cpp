#include "client/account/center/DialogChangePassword.h"

#include "client/account/center/AcsettingTextEmail.h"
#include "client/model/Player.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

using namespace runtime;

DialogChangePassword::DialogChangePassword(const Player& player)
    : DialogMessageBox(
          LS("account.password.title"), LS("account.password.change", shownAddress(player)),
          Dlbs{make<Dlb>(LS("account.cpass"), nullptr, false), createDlbNegative(LS("account.cancel"))}, 480),
      user_(player.getUserID()) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogChangePassword::onSubmit);
}

void DialogChangePassword::onSubmit() {
    wait_ = WaitBox::open({.fGame = false});
    const WebserverRequest::Function failed(this, [this] { onAnswer(WaitBox::End::ConnectionLost); });
    WebserverRequest::kForgotPassword.send(
        {{"user_id", std::to_string(user_)}}, {this, [this] { onAnswer(WaitBox::End::Answered); }}, failed, failed);
}

void DialogChangePassword::onAnswer(WaitBox::End how) {
    if (wait_->end(how)) close();
}

}  // namespace zantalia
