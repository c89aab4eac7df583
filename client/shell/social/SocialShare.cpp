#include "client/shell/social/SocialShare.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

static const PlayerReset::Entry kForgetProfilee([] { SocialShare::playerProfilee.reset(); });

static std::string logo() { return Interface::imagePathOffset() + "i/qv/facebook/share_logo.png"; }

static std::string text(const char* key, const std::vector<std::string>& words = {}) {
    return LString(key, {words.begin(), words.end()}).toString();
}

static std::string myName() { return Pcache::playerMe()->getLongName(); }

// --- stories ---

void SocialShare::successDialog(const FString& message, const runtime::Callback<void()>& onShare) {
    if (!SocialHelper::isConnected()) {
        runtime::make<DialogMessageBox>(
            LS("dialog.title_success"), message, DialogBase2::Dlbs{DialogBase2::createDlbOkay()})
            ->showModal();
        return;
    }
    const auto share = runtime::make<Dlb>(LS("dialog.button_share"));
    share->listen(EventDlbClick::DLB_CLICK, share, [onShare] { onShare(); });
    runtime::make<DialogMessageBox>(LS("share.facebook.full"), message,
                                    DialogBase2::Dlbs{share, DialogBase2::createDlbNegative(LS("dialog.button_skip"))})
        ->showModal();
}

void SocialShare::shareProfileTitle() {
    SocialHelper::publishTouch(
        {.trackingTag = "shareTitle",
         .title = text("share.facebook.title_change.title", {myName(), Pcache::playerMe()->getTitle()}),
         .description = text("share.facebook.title_change.desc"),
         .imgUrl = logo()});
}

void SocialShare::shareCrush() {
    if (!playerProfilee) return;
    SocialHelper::publishTouch(
        {.trackingTag = "shareCrush",
         .title = text("share.facebook.crush.title", {myName()}),
         .description = text("share.facebook.crush.desc", {myName(), playerProfilee->getLongName()}),
         .imgUrl = Interface::imagePathOffset() + "i/snapshots/give_heart_square.png"});
}

void SocialShare::shareLevelUp(int type) {
    SocialHelper::publishTouch(
        {.trackingTag = "shareLevelUp" + std::to_string(type),
         .title = text("share.facebook.level_up.title", {myName(), std::to_string(int(Pcache::playerMe()->level))}),
         .description = text("share.facebook.level_up.desc"),
         .imgUrl = logo()});
}

void SocialShare::shareInviteFeed(const std::string& toID, const Answer& callback) {
    SocialHelper::publishTouch(
        {.trackingTag = "friendbarFeed",
         .title = text("share.facebook.invite.title"),
         .description = text("share.facebook.feed.desc"),
         .imgUrl = logo(),
         .toID = toID,
         .caption = text("share.facebook.feed.caption"),
         .callback = callback});
}

void SocialShare::shareInviteRequest(const std::string& toID, const Answer& callback) {
    ZTFacebook::getInstance().sendAppRequest(
        text("share.facebook.invite.title"), text("share.facebook.request.desc"), "friendbarReq", {toID}, callback);
}

// --- invitations ---

static std::string inviteData(const std::string& more) { return "?source=Facebook&type=invite" + more; }

static std::string fromMe() { return "&user_id=" + std::to_string(Interface::userID()); }

void SocialInvite::inviteDancePlanet() {
    ZTFacebook::getInstance().showInvite(
        text("invite.facebook.areyou"), text("invite.facebook.playdance"), "", "", "dancePlanetInvite");
}

void SocialInvite::inviteZantalia() {
    const std::string words = text("invite.facebook.comeplay");
    ZTFacebook::getInstance().showInvite(words, words, inviteData(fromMe()), "", "plainInvite");
}

void SocialInvite::inviteZantaliaWithGift(int giftId, const std::string& giftName) {
    ZTFacebook::getInstance().showInvite(
        text("invite.facebook.picksome"), text("invite.facebook.comeget", {giftName}),
        inviteData("&gift_id=" + std::to_string(giftId) + fromMe()), "", "giftInvite");
}

void SocialInvite::inviteCrew(const std::string& crewInvitationID, int crewID) {
    ZTFacebook::getInstance().showInvite(
        text("invite.facebook.ztcrewinvite"), text("invite.facebook.iamrecruit"),
        inviteData(fromMe() + "&crew_id=" + crewInvitationID + "&act=profile|" + std::to_string(crewID)), "",
        "crewInvite");
}

}  // namespace zantalia
