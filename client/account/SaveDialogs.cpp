#include "client/account/SaveDialogs.h"

#include "client/account/PlayerSave.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/web/URLHelper.h"
#include "client/model/NativeProperties.h"
#include "client/shell/Shell.h"

namespace zantalia {

using namespace runtime;

void redirectByAge() {
    const std::string world = Kworld::current().toString();
    if (!NativeProperties::stSite.empty()) {
        URLHelper::openWindow(
            "https://" + NativeProperties::stSite + "/zt/tracking?source=" + world + "&network=" + world +
                "&env=" + Kenv::Home.toString(),
            "_top");
    }
    if (Shell* shell = ShellSingleton::shell()) shell->logout();
}

DialogSaveError::DialogSaveError(const FString& text, bool doRedirect)
    : DialogMessageBox(LS("register.dialog.error"), text, Dlbs{createDlbClose()}) {
    if (doRedirect) rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [] { redirectByAge(); });
}

DialogEmailExists::DialogEmailExists(const std::string& email)
    : DialogMessageBox(
          LS("savedialog.emailAlreadyUsed.title"), LS("savedialog.emailAlreadyUsed.text", email),
          Dlbs{make<Dlb>(LS("savedialog.emailAlreadyUsed.signin"), nullptr, false),
               createDlbNegative(LS("account.cancel"))},
          620, true) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, &DialogEmailExists::onGoToSignIn);
}

void DialogEmailExists::onGoToSignIn() {
    Interface::call("blockUnloadDialog");
    close();
    PlayerSave::onPlayerSaveClosed();
    if (Shell* shell = ShellSingleton::shell()) shell->logout();
}

}  // namespace zantalia
