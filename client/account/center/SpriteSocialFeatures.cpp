#include "client/account/center/SpriteSocialFeatures.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Props.h"
#include "client/core/helpers/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/shell/social/SpriteFBGraph.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/TouchButtonHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

// --- the button ---

SpriteFacebookLogin::SpriteFacebookLogin(int width, int height, const char* stkey,
                                         const Callback<void()>& functionLogin)
    : width_(width), height_(height) {
    constexpr std::uint32_t kNetworkBlue = 0x3B579D, kUnderPointer = 0x5672B8;
    setName(stkey);
    const auto logo = addChild(ArtLibrary::create("Icon_Facebook"));
    SpriteHelper::scaleToFit(*logo, height * 0.5, height * 0.5, true);
    logo->setPosition(height * 0.25, height * 0.25);
    const auto label = addChild(
        TextHelper::buildDialogText(LS(stkey), TextHelper::setFormat(height * 0.4, "FFF_LT65Bold", Colors::White)));
    label->setPosition(height * 0.85, (height - label->height()) / 2);
    setMouseChildren(false);
    setButtonMode(true);
    draw(kNetworkBlue, 1);
    addEventListener("rollOver", {this, [this] { draw(kUnderPointer, 2); }});
    addEventListener("rollOut", {this, [this] { draw(kNetworkBlue, 1); }});
    TouchButtonHelper::addClickSound(this);
    addEventListener("click", {this, [functionLogin] { functionLogin(); }});
}

void SpriteFacebookLogin::draw(std::uint32_t color, double outline) {
    graphics().clear();
    graphics().lineStyle(outline, Colors::White);
    graphics().beginFill(color);
    graphics().drawRoundRect(0, 0, width_, height_, 8, 8);
    graphics().endFill();
}

// --- the block ---

SpriteSocialFeatures::SpriteSocialFeatures() {
    setName("network");
    setVisible(Props::Social::fFacebookCompatible());
    ZTFacebook::getInstance().addEventListener("change", {this, [this] {
                                                              clear();
                                                              draw();
                                                          }});
    draw();
}

void SpriteSocialFeatures::clear() {
    removeChildren();
    bottom_ = 0;
}

void SpriteSocialFeatures::draw() {
    if (numChildren()) return;
    const ZTFacebook& network = ZTFacebook::getInstance();
    const Kenv& env = Kenv::current();
    const auto title = addChild(
        TextHelper::buildDialogText(LS("account.social"), TextHelper::setFormat(16, "FFF_LT65Bold", Colors::Ink)));
    bottom_ = title->height() + 12;
    const bool fYoung = Pcache::playerMe()->isYoung();
    if (env.fIsFacebookEnv() || env.fBrackwell()) {
        addText("account.fullscreen.upsell");
        addButton("account.takeme", &SpriteSocialFeatures::showFullScreen);
    } else if (network.fLoggedIn()) {
        addText("account.connected");
        addProfileWithControls(network.linkedFBID(), false);
    } else if (network.fHasSession() && !fYoung) {
        if (network.fLinked()) {
            addText("account.connected");
            addProfileWithControls(network.linkedFBID(), false);
        }
        addText("account.loggedin");
        addProfileWithControls(network.fbID(), !network.fLinked());
    } else if (fYoung) {
        addText("account.tooyoung");
    } else {
        addText("account.connect");
        addChild(make<SpriteFacebookLogin>(163, 32, "registrationPanel.facebookLogin",
                                           Callback<void()>(this, &SpriteSocialFeatures::link)))
            ->setY(bottom_);
    }
}

void SpriteSocialFeatures::addText(const char* key) {
    const auto text =
        addChild(TextHelper::buildWrappedText(TextHelper::setFormat(14, "FFF_LT55", Colors::Ink), LS(key), kWidth));
    text->setY(bottom_);
    bottom_ += text->height() + 8;
}

void SpriteSocialFeatures::addButton(const char* key, void (SpriteSocialFeatures::*action)()) {
    const auto button =
        addChild(make<SpriteButtonText>(Kbutton::Standard(), LS(key), Btncontrol::Function(this, action), 180));
    button->setName(key);
    button->setY(bottom_);
    bottom_ += button->height() + 8;
}

void SpriteSocialFeatures::addProfileWithControls(const std::string& id, bool fMayLink) {
    const ZTFacebook& network = ZTFacebook::getInstance();
    const auto card = addChild(make<GraphMe>(id));
    card->loadDisplay(true, SpriteFBGraph::KProfileDefault);
    card->setY(bottom_);
    bottom_ += GraphMe::kHeight + 10;
    if (id == network.linkedFBID()) {
        addButton("account.disconnect.button", &SpriteSocialFeatures::unlink);
    } else if (fMayLink) {
        addButton("account.link.button", &SpriteSocialFeatures::link);
    }
    if (id == network.fbID()) addButton("account.fblogout", &SpriteSocialFeatures::logOut);
}

// --- what the buttons do ---

bool SpriteSocialFeatures::isVerified() {
    if (!Kworld::current().fZantalia() || Pcache::playerMe()->isIpVerified()) return true;
    SystemLink::navigateTo("dialog/ipnotverified");
    return false;
}

void SpriteSocialFeatures::link() {
    if (isVerified()) ZTFacebook::getInstance().loginAndLinkAccount({this, &SpriteSocialFeatures::onLinked});
}

void SpriteSocialFeatures::onLinked(bool fLinked) {
    if (!fLinked) {
        make<DialogMessageBox>(LS("dialog.title_error"), LS("registered-to-different-fbid"))->showModal();
        return;
    }
    const std::string name = ZTFacebook::getInstance().stName();
    const auto box = make<DialogMessageBox>(LS("facebook.linked.title", name), LS("facebook.linked.body", name));
    box->addEventListener("close", {box, [] { SystemLink::navigateTo("reset"); }});
    box->showModal();
}

void SpriteSocialFeatures::unlink() {
    if (!isVerified()) return;
    ask(LS("account.disconnect.title"), LS("account.disconnect.text"),
        {this, [] { ZTFacebook::getInstance().unlinkAccount(); }});
}

void SpriteSocialFeatures::logOut() {
    ZTFacebook::getInstance().logout();
}

void SpriteSocialFeatures::showFullScreen() {
    Interface::navigateToUrl(Interface::hostPathOffset() + "members?env=" + Kenv::Home.toString(), "_top");
}

}  // namespace zantalia
