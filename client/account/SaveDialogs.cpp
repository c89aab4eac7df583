#include "client/account/SaveDialogs.h"

#include "client/account/PlayerSave.h"
#include "client/boot/Interface.h"
#include "client/shell/Shell.h"

namespace zantalia {

using namespace runtime;

DialogSaveError::DialogSaveError(const FString& text)
    : DialogMessageBox(LS("register.dialog.error"), text, Dlbs{createDlbClose()}) {}

DialogEmailExists::DialogEmailExists(const std::string& stEmail)
    : DialogMessageBox(LS("savedialog.emailAlreadyUsed.title"), LS("savedialog.emailAlreadyUsed.text", stEmail),
                       Dlbs{make<Dlb>(LS("savedialog.emailAlreadyUsed.signin"), nullptr, false),
                            createDlbNegative(LS("account.cancel"))},
                       620, true) {
    rgdlb[0]->addEventListener(EventDlbClick::DLB_CLICK, {this, &DialogEmailExists::onGoToSignIn});
}

void DialogEmailExists::onGoToSignIn() {
    Interface::call("blockUnloadDialog");
    close();
    PlayerSave::onPlayerSaveClosed();
    if (Shell* shell = ShellSingleton::shell()) shell->logout();
}

}  // namespace zantalia
