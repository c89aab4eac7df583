#include "client/account/center/SpriteFacebookLogin.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/diag/Output.h"
#include "client/shell/social/SpriteFBGraph.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"

namespace zantalia {

using namespace runtime;

constinit const Kfacebooklogin Kfacebooklogin::FrontPageReg{"frontpage_reg"};
constinit const Kfacebooklogin Kfacebooklogin::GuestReg{"guest_reg"};
constinit const Kfacebooklogin Kfacebooklogin::LoginOnly{"login_only"};

SpriteFacebookLogin::SpriteFacebookLogin(double x, double y, double w, double h, const Kfacebooklogin* facebooklogin,
                                         Callback<void()> onLogin, const std::string& stkey)
    : w_(w), h_(h), facebooklogin_(facebooklogin), onLogin_(std::move(onLogin)) {
    setName(stkey);
    setPosition(x, y);
    showOver(false);
    const auto logo = addChild(SpriteFBGraph::fbIcon());
    SpriteHelper::scaleToFit(*logo, h * 0.5, h * 0.5, true);
    logo->setPosition(h * 0.25, h * 0.25);
    TextFormat format = TextHelper::setFormat(int(h * 0.333), Klocalefont::BOLD, 0xFFFFFF);
    format.bold = true;
    const auto label = addChild(TextHelper::buildDialogText(LS(stkey), format, std::nullopt, 1, 240));
    label->setPosition(h * 0.85, h * 0.5 - label->height() * 0.6);
    label->setMouseEnabled(false);

    setButtonMode(true);
    TouchButtonHelper::addClickSound(this);
    listen("rollOver", this, [this] { showOver(true); });
    listen("rollOut", this, [this] { showOver(false); });
    listen("click", this, &SpriteFacebookLogin::onClick);
}

void SpriteFacebookLogin::showOver(bool fOver) {
    graphics().clear();
    graphics().lineStyle(fOver ? 2 : 1, 0xFFFFFF);
    graphics().beginFill(fOver ? 0x5672B8 : 0x3B579D);
    graphics().drawRoundRect(0, 0, w_, h_, 8, 8);
}

void SpriteFacebookLogin::onClick() {
    const ZTFacebook& network = ZTFacebook::getInstance();
    if (!facebooklogin_) return onLogin_();
    if (network.fHasSession()) return proceed(network.fbSignedRequest(), network.fbToken());
    if (!SocialSdk::installed()) return;
    SocialSdk::installed()->login(
        {"public_profile", "user_friends", "email"},
        {this, [this](const SocialLogin* login) {
             if (!login) return;
             Output::hide(login->signedRequest);
             Output::hide(login->accessToken);
             proceed(login->signedRequest, login->accessToken);
         }});
}

void SpriteFacebookLogin::proceed(const std::string& signedRequest, const std::string& accessToken) {
    if (onLogin_) return onLogin_();
    Interface::call("blockUnloadDialog");
    Interface::navigateToUrl(
        ZTFacebook::getInstance().urlFacebookApp() + "&env=" + Kenv::current().toString() +
            "&reg=" + facebooklogin_->login() + "&signed_request=" + signedRequest + "&access_token=" + accessToken,
        "_self");
}

}  // namespace zantalia
