#include "client/profile/SpriteTitlebar.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/model/CacheFriends.h"
#include "client/model/Player.h"
#include "client/model/Props.h"
#include "client/profile/Profile.h"
#include "client/shell/social/SocialHelper.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteHeadshot.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLeft = 6, kGap = 12, kSmallGap = 6, kNameTop = 8;
static constexpr double kQuiet = 0.6;

SpriteTitlebar::SpriteTitlebar(Profile& profile, Btncontrol::Function back)
    : profile_(profile),
      back_(make<SpriteButtonText>(Kbutton::Small(), LS("profile.titlebar.button_back"), std::move(back), 40)),
      help_(make<SpriteButton>(Kbutton::Question(), Btncontrol::Function(this, &SpriteTitlebar::showPopularity))) {
    back_->setName("back");
    help_->setScale(1.2);
}

Ref<DisplayObject> SpriteTitlebar::createDivider() {
    auto line = make<Sprite>();
    DrawUtils::fillRect(line->graphics(), 0, 0, 1, 23, 0, 0.3);
    return line;
}

// Icons have their origin in the middle; a row wants it at the left.
static Ref<DisplayObject> icon(const char* art) {
    auto box = make<Sprite>();
    auto picture = box->addChild(ArtLibrary::create(art));
    picture->setX(-picture->bounds(box.get()).x);
    return box;
}

Ref<LocaleTextField> SpriteTitlebar::text(const FString& text, bool fQuiet) {
    return TextHelper::buildDialogText(
        text, TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream), std::nullopt, fQuiet ? kQuiet : 1);
}

static FString statusOf(const Player& player) {
    return LS(player.isPlatinum ? "profile.titlebar.status_platinum"
              : player.isMember ? "profile.titlebar.status_resident"
              : player.isGuest  ? "profile.titlebar.status_guest"
                                : "profile.titlebar.status_tourist");
}

static std::string friendState(const Krelation& relation) {
    return &relation == &Krelation::Friend            ? "accepted"
           : &relation == &Krelation::RequestedFriend ? "asked"
           : &relation == &Krelation::RequestedFriendDenied
               ? "rejected"
               : "";
}

void SpriteTitlebar::setPlayer(Player& player) {
    const bool fNew = player_.get() != &player;
    player_ = &player;
    if (player.isCrew() && fNew) {
        members_ = text(LS("profile.titlebar.label_members"), true);
        updateNumberOfMembers(player);
    }
    layout();
}

void SpriteTitlebar::showBack(bool fShow) {
    fBack_ = fShow;
    if (player_) layout();
}

void SpriteTitlebar::updateNumberOfMembers(const Player& crew) {
    CacheFriends::getFriendCount(
        crew.getUserID(), true, {this, [this](ParamsGetFriendCount& count) {
                                     const FString words = LS("profile.titlebar.label_members_count", count.cfriend);
                                     members_->setText(FS(words.toString() + (count.cfriend == 1 ? "" : "s")));
                                     layout();
                                 }});
}

void SpriteTitlebar::layout() {
    removeChildren();
    Layr::List row;
    const auto add = [&row](const Ref<DisplayObject>& part, int gap) {
        row.emplace_back(part);
        row.emplace_back(gap);
    };
    const auto divide = [&] { add(createDivider(), kGap); };
    if (fBack_) add(back_, kGap);
    if (player_->isCrew()) {
        add(icon("crew_icon"), kGap);
    }
    auto name = make<SpritePlayerName>(int(player_->nameIconId), player_->getName(), player_->isPlatinum,
                                       TextHelper::setFormat(18, Klocalefont::BOLD, Colors::Cream));
    add(name, player_->hasTitle() ? kSmallGap : kGap);
    if (player_->hasTitle()) add(text(FS(player_->getTitle()), true), kGap);
    divide();
    if (player_->isCrew()) {
        add(members_, kSmallGap);
    } else {
        add(text(LS("profile.titlebar.label_level"), true), kSmallGap);
        add(text(FS(std::to_string(std::min(int(player_->level), Player::levelMax())))), kGap);
        divide();
        add(text(LS("profile.titlebar.label_status"), true), kSmallGap);
        add(text(statusOf(*player_)), kGap);
        const std::string state = friendState(*profile_.krelationProfilee);
        if (!state.empty() && !profile_.isMe(player_->getUserID())) {
            divide();
            add(text(LS((player_->isMale() ? "profile.friend_status_male." : "profile.friend_status_female.") + state)),
                kGap);
        }
        divide();
        add(icon("MC_ic_popularity"), kSmallGap);
        add(text(LS("profile.titlebar.pop_title"), true), kSmallGap);
        add(text(FS(StringUtils::formatInteger(player_->getTotalPopularity().toNumber()))), kSmallGap);
        add(help_, kGap);
    }
    if (profile_.isMe(player_->getUserID()) && SocialHelper::isConnected()) {
        divide();
        add(text(LS("profile.titlebar.label_icon"), true), kSmallGap);
        add(pictureSwitch(), kGap);
    }
    Layr::listH(Layr::Left, kLeft, row, this);
    const int middle = int(kNameTop + name->height() / 2);
    for (const Ref<DisplayObject>& part : children()) SpriteHelper::centerYUsingImageBounds(*part, middle);
}

// The face that friends know from the social network, or the one in town.
Ref<DisplayObject> SpriteTitlebar::pictureSwitch() {
    const bool fNetwork = Props::Social::fUseFacebookIcon();
    const auto turn = [this, fNetwork] {
        Props::Social::setFUseFacebookIcon(!fNetwork);
        SpriteHeadshot::updateAllHeadshots();
        layout();
    };
    const FString label = fNetwork ? FString(LS("profile.titlebar.use_avatar"))
                                   : FString(LS("profile.titlebar.use_network", ZTFacebook::getInstance().stName()));
    const auto button =
        make<SpriteButtonText>(Kbutton::SmallLowerCase(), label, Btncontrol::Function(this, turn), 110, 22);
    button->setName("pictureSource");
    return button;
}

// How popularity is counted.
void SpriteTitlebar::showPopularity() {
    constexpr int width = 500, inner = 470;
    const auto line = [](const FString& words, const char* font, int size) -> Ref<DisplayObject> {
        auto field = TextHelper::buildDialogText(words, TextHelper::setFormat(size, font, Colors::Ink));
        if (field->width() <= inner) return field;
        field->setMultiline(true);
        field->setWordWrap(true);
        field->setWidth(inner);
        return field;
    };
    auto total = make<Sprite>();
    auto clap = icon("MC_ic_popularity");
    auto label = line(LS("profile.titlebar.pop_total"), Klocalefont::BOLD, 16),
         value =
             line(FS(StringUtils::formatInteger(player_->getTotalPopularity().toNumber())), Klocalefont::NORMAL, 14);
    Layr::listH(Layr::Left, 16, {clap, 4, label}, total.get());
    total->addChild(value)->setX(380);
    for (const Ref<DisplayObject>& part : total->children()) SpriteHelper::centerYUsingImageBounds(*part, 16);
    make<DialogMessageBox>(
        LS("profile.titlebar.pop_title"),
        DialogRows{line(LS("condo.helptitle"), Klocalefont::BOLD, 16), 12,
                   line(LS("profile.titlebar.pop_desc"), Klocalefont::NORMAL, 14), 8,
                   line(LS("profile.titlebar.pop_desc2"), Klocalefont::BOLD, 16), 24, Ref<DisplayObject>(total), 20},
        DialogBase2::Dlbs(), width, true)
        ->showFor(*this);
}

}  // namespace zantalia
