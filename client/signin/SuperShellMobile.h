#pragma once
#include "client/boot/LaunchParameters.h"
#include "client/signin/FrontPage.h"
#include "runtime/Stage.h"

namespace zantalia {

// What lies on the stage before and below the shell: signs the player in, then brings the shell; shows the front page
// again after a "logout".
class SuperShellMobile : public runtime::Sprite {
public:
    explicit SuperShellMobile(runtime::Stage* stage, bool fAskWho = false);

private:
    void signIn();
    void goOn(int player);
    void showFrontPage();
    void onGuestAnswer(const std::string& message);
    void onSignedIn();
    void onTexts();
    void onShellMade(const Ref<runtime::DisplayObject>& module);
    void onLogout();
    void onForeground();
    void onBackground();
    void putAside();
    void onSoftKeyboard();
    void onShowIAP();

    runtime::Stage* stage_;
    Ref<FrontPage> frontPage_;
    Ref<SignIn> signIn_;
    Ref<runtime::DisplayObject> shell_;
    double keyboardShift_ = 0;
};

}  // namespace zantalia
