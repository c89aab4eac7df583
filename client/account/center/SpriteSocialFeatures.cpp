#include "client/account/center/SpriteSocialFeatures.h"

#include "client/account/center/SocialDialogs.h"
#include "client/account/center/SpriteFacebookLogin.h"
#include "client/account/migration/leaveForHome.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/shell/social/SpriteFBGraph.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/Colors.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr int kTextWidth = 315, kButtonWidth = 180;

ZTFacebook& network() { return ZTFacebook::getInstance(); }

// Only who has confirmed this device may change whom the account belongs to.
bool confirmsDevice() {
    if (Pcache::playerMe()->isIpVerified() || !Kworld::current().fZantalia()) return false;
    SystemLink::navigateTo("dialog/ipnotverified");
    return true;
}

// The partner gave the account an address that nobody reads.
bool isMadeByPartner() {
    const std::string suffix = Kenv::current().generatedEmailSuffix();
    return !suffix.empty() && Interface::getUserEmail().value_or("").find("@" + suffix) != std::string::npos;
}

}  // namespace

SpriteSocialFeatures::SpriteSocialFeatures() {
    network().listen("change", this, &SpriteSocialFeatures::redraw);
    build();
}

void SpriteSocialFeatures::clear() {
    removeChildren();
    fDrawn_ = false;
    y_ = 0;
}

void SpriteSocialFeatures::redraw() {
    clear();
    build();
}

void SpriteSocialFeatures::build() {
    if (std::exchange(fDrawn_, true)) return;
    add(TextHelper::buildDialogText(
        LS("account.social", network().stName()), TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Ink)));
    const Kenv& env = Kenv::current();
    env.fIsFacebookEnv() || env.fBrackwell() ? drawPartner() : drawNetwork();
}

void SpriteSocialFeatures::add(const Ref<DisplayObject>& part) {
    constexpr double kGap = 6;
    addChild(part)->setY(y_);
    y_ += part->height() + kGap;
}

void SpriteSocialFeatures::addText(const FString& text) {
    add(TextHelper::buildWrappedText(TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Violet), text, kTextWidth));
}

Ref<DisplayObject> SpriteSocialFeatures::button(const char* stkey, Action action) {
    const auto button =
        make<SpriteButtonText>(Kbutton::Standard(), LS(stkey), Btncontrol::Function(this, action), kButtonWidth);
    button->setName(stkey);
    return button;
}

void SpriteSocialFeatures::drawPartner() {
    if (isMadeByPartner()) {
        const std::string partner = Kenv::current().displayName();
        addText(LS("account.fullscreen.upsell.generic", partner));
        addText(LS("account.fbregister.dialog.generic", partner));
        return add(button("account.fbregister", &SpriteSocialFeatures::registerPlayer));
    }
    addText(LS("account.fullscreen.upsell"));
    add(button("account.takeme", &SpriteSocialFeatures::goHome));
}

void SpriteSocialFeatures::drawNetwork() {
    const bool fYoung = Pcache::playerMe()->isYoung();
    if (network().fLoggedIn() || (network().fHasSession() && !fYoung)) {
        if (network().fLinked()) {
            addText(LS("account.connected"));
            add(buildProfileWithControls(network().linkedFBID()));
        }
        if (network().fLoggedIn()) return;
        addText(LS("account.loggedin", network().stName()));
        return add(buildProfileWithControls(network().fbID()));
    }
    if (fYoung) return addText(LS("account.tooyoung", network().stName()));
    addText(LS("account.connect", network().stName()));
    add(make<SpriteFacebookLogin>(0, 0, 163, 32, nullptr, Callback<void()>(this, &SpriteSocialFeatures::link),
                                  "registrationPanel.facebookLogin"));
}

Ref<DisplayObject> SpriteSocialFeatures::buildProfileWithControls(const std::string& id) {
    constexpr double kGap = 10;
    const auto card = make<GraphMe>(id);
    card->loadDisplay(true, SpriteFBGraph::KProfileDefault);
    const auto block = make<Sprite>();
    block->addChild(card);
    double y = kGap;
    const auto addControl = [&](const char* stkey, Action action) {
        const auto control = block->addChild(button(stkey, action));
        control->setPosition(GraphMe::kWidth - kButtonWidth - kGap, y);
        y += control->height() + kGap;
    };
    if (id == network().linkedFBID()) {
        addControl("account.disconnect.button", &SpriteSocialFeatures::unlink);
    } else if (!network().fLinked()) {
        addControl("account.link.button", &SpriteSocialFeatures::link);
    }
    if (id == network().fbID()) addControl("account.fblogout", &SpriteSocialFeatures::logout);
    return block;
}

// --- what the buttons do ---

void SpriteSocialFeatures::showUntilDone(const Ref<DialogMessageBox>& dialog) {
    dialog->listen("removedFromStage", this, &SpriteSocialFeatures::redraw);
    dialog->showModal();
}

void SpriteSocialFeatures::link() {
    if (!confirmsDevice()) network().loginAndLinkAccount({this, &SpriteSocialFeatures::onLinked});
}

void SpriteSocialFeatures::onLinked(bool fLinked) {
    if (!fLinked) return showUntilDone(make<DialogFbError>("registered-to-different-fbid"));
    const std::string name = network().stName();
    const auto box = make<DialogMessageBox>(LS("facebook.linked.title", name), LS("facebook.linked.body", name));
    box->listen("close", box, [] { SystemLink::navigateTo("reset"); });
    box->showModal();
}

void SpriteSocialFeatures::unlink() {
    if (!confirmsDevice()) showUntilDone(make<DialogDisconnectFBUser>());
}

void SpriteSocialFeatures::logout() { network().logout(); }

void SpriteSocialFeatures::goHome() { leaveForHome(); }

void SpriteSocialFeatures::registerPlayer() { showUntilDone(make<DialogRegisterFBUser>()); }

}  // namespace zantalia
