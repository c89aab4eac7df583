#include "client/account/migration/leaveForHome.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/LaunchParameters.h"
#include "client/shell/Shell.h"

namespace zantalia {

void leaveForHome() {
    if (Interface::isJavaScriptAvailable()) {
        Interface::call("blockUnloadDialog");
        Interface::navigateToUrl(Interface::hostPathOffset() + "members?env=" + Kenv::Home.toString(), "_top");
        return;
    }
    LaunchParameters::current()->set("env", Kenv::Home.toString());
    Kenv::use(Kenv::Home);
    if (Shell* shell = ShellSingleton::shell()) shell->restart();
}

}  // namespace zantalia
