#include "client/profile/crew/CrewPanels.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/crew/ImageUpload.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/SocialShare.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelpText.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLogoSide = 300, kLogoFrameWidth = 325;

// --- the picture ---

CrewPicture::CrewPicture(Ref<Player> crew, const char* size, int side)
    : crew_(std::move(crew)), file_(std::string("/") + size + ".png"), side_(side) {
    look();
    Pcache::changed().registerObserver({this, &CrewPicture::look});
}

// The address changes with the picture. One that has ended has none.
void CrewPicture::look() {
    if (!crew_->isCrew()) return;
    const std::string url = crew_->getCrewLogoUrl() + file_;
    if (std::exchange(url_, url) == url) return;
    removeChildren();
    addChild(make<SpriteLoader>(side_, side_, url));
}

SpriteCrewLogo::SpriteCrewLogo(Profile& profile) : profile_(profile) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, kLogoFrameWidth, kHeight, Colors::Ink, 14, 0.6);
    addChild(make<CrewPicture>(profile.playerProfilee, "large", kLogoSide))
        ->setPosition((kLogoFrameWidth - kLogoSide) / 2, 10);
    if (profile.fMay(CrewRanks::CHANGE_IMAGE)) addUpload();
}

void SpriteCrewLogo::addUpload() {
    auto row = addChild(make<Sprite>());
    auto button = row->addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("profile.button.image_upload"), Btncontrol::Function(this, &SpriteCrewLogo::upload), 142));
    button->setName("uploadCrewPicture");
    auto help = row->addChild(SpriteHelpText::spriteButtonHelp(LS("profile.crew.upload_help"), 300, 140));
    if (Plat::current().fSupportsTouchInput()) help->setScale(2);
    help->setPosition(button->width() + 8, (button->height() - help->height()) / 2);
    row->setPosition((kLogoFrameWidth - row->width()) / 2, kLogoSide + 10 + (40 - row->height()) / 2);
}

void SpriteCrewLogo::upload() {
    const auto show = [this] { Pcache::ensurePlayer({profile_.getUserID()}, {}, true); };
    ImageUpload::start(ImageUpload::kCrewLogo, profile_.getUserID(), LS("profile.crew_upload_image.title"),
                       LS("profile.crew_upload_image.message"), {this, show});
}

// --- joining ---

SpriteCrewInvite::SpriteCrewInvite(Profile& profile) : profile_(profile) {
    DrawUtils::fillRoundRect(
        graphics(), 0, 0, ProfileSettings::kCrewInviteWidth, ProfileSettings::kCrewInviteHeight, Colors::Ink, 14, 0.35);
    if (Pcache::playerMe()->crewID == profile.getUserID()) {
        addRecruiting(profile.fMay(CrewRanks::INVITE));
    } else {
        addJoining();
    }
}

Ref<DisplayObject> SpriteCrewInvite::addLine(const char* key, double y, bool fTitle, double width) {
    auto line = addChild(TextHelper::buildCenteredLabel(
        fTitle ? TextHelper::setFormat(16, Klocalefont::BOLD, Colors::Cream)
               : TextHelper::setFormat(14, Klocalefont::NORMAL, Colors::Lilac),
        LS(key), width));
    line->setTouchable(false);
    line->setPosition((ProfileSettings::kCrewInviteWidth - width) / 2, y);
    return line;
}

void SpriteCrewInvite::addRecruiting(bool fMay) {
    constexpr int width = ProfileSettings::kCrewInviteWidth - 24;
    addLine("profile.recruit_friends", 10, true, width);
    addLine(fMay ? "profile.yes_recruit_friends_text" : "profile.no_recruit_friends_text", 38, false, width);
    if (!fMay) return;
    const auto button = [](const char* key, Btncontrol::Function onClick) {
        return make<SpriteButtonText>(Kbutton::Small(), LS(key), std::move(onClick), 130);
    };
    Layr::List row = {button("profile.friends.getmembers", {this, [this] { profile_.gotoTab("crew.invite"); }})};
    row[0].dob()->setName("recruit");
    if (SocialHelper::isConnected()) {
        row.push_back(12);
        row.push_back(button("profile.sharing.facebookfriends", {this, &SpriteCrewInvite::askNetwork}));
    }
    Layr::listH(Layr::Center, ProfileSettings::kCrewInviteWidth / 2, row, this);
    Layr::alignY(Layr::Bottom, ProfileSettings::kCrewInviteHeight - 10, row);
}

// First the pass, then the friends who shall have it.
void SpriteCrewInvite::askNetwork() {
    ProfileMessageHandler& handler = profile_.getMessageHandler();
    const Listener onPass(this, &SpriteCrewInvite::onPass);
    handler.removeEventListener(EventCrewInvitation::CREW_INVITATION_SUCCESS, onPass);
    handler.addEventListener(EventCrewInvitation::CREW_INVITATION_SUCCESS, onPass);
    (void)handler.requestCrewInvitation(kMostCrewGuests);
}

void SpriteCrewInvite::onPass(EventCrewInvitation& event) {
    profile_.getMessageHandler().removeEventListener(
        EventCrewInvitation::CREW_INVITATION_SUCCESS, {this, &SpriteCrewInvite::onPass});
    SocialInvite::inviteCrew(event.invitationID, event.crewID);
}

void SpriteCrewInvite::addJoining() {
    constexpr int width = ProfileSettings::kCrewInviteWidth - 24;
    addLine("profile.want_to_join", 22, true, width);
    addLine("profile.join_text", 54, false, width);
}

}  // namespace zantalia
