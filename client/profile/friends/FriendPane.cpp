#include "client/profile/friends/FriendPane.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/StringUtils.h"
#include "client/model/Pcache.h"
#include "client/profile/ProfileSettings.h"
#include "client/shell/social/SpriteFBGraph.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteTextBubble.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ToolTip.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBodyWidth = 122, kHeadTop = 52, kBelowFeet = 88, kLevelBelow = 28, kDrawnHeight = 440;
static constexpr double kAtRest = 0.12, kUnderPointer = 0.35;

int FriendPane::panelHeight() { return ProfileSettings::contentHeight() - 37; }

static int feet() { return FriendPane::panelHeight() - kBelowFeet; }

static int bodyHeight() { return feet() - kHeadTop; }

FriendPane::FriendPane(const Ref<Friend>& who, bool fMayRemove)
    : friend_(who),
      shown_(who->record()),
      plate_(addChild(ArtLibrary::create("CharacterPanel"))),
      body_(addChild(make<Sprite>())) {
    setName(who->getName());
    for (const char* field : {"nameText", "levelText"}) {
        if (auto* text = SpriteHelper::getByName(plate_.get(), field)) text->setVisible(false);
    }
    plate_->setAlpha(kAtRest);
    outline_ = addChild(ArtLibrary::create("SelectedItem_outline"));
    if (const int less = kDrawnHeight - panelHeight(); less > 0) {
        for (DisplayObject* frame : {plate_.get(), outline_.get()}) frame->setHeight(frame->height() - less);
    }
    outline_->setTouchable(false);
    outline_->setVisible(false);
    addWords();
    setButtonMode(true);
    listen("rollOver", this, [this] { highlight(true); });
    listen("rollOut", this, [this] { highlight(false); });
    listen("click", this, &FriendPane::onClick);
    if (!fMayRemove) return;
    if (!who->getFBFirstName().empty()) addNetworkName();
    auto remove = addChild(make<SpriteButton>(
        Kbutton::DeleteFriend(), Btncontrol::Function(this, [this] { dispatchEvent(Event(REMOVE)); })));
    remove->setName("removeFriend");
    const int size = Plat::current().dxButtonRemoveFriend();
    SpriteHelper::scaleToFit(*remove, size, size);
    remove->setPosition(kWidth - size - 6, 8);
    ToolTip::addTooltipToObject(remove.get(), LS("profile.friend.remove"));
    addVisitTip();
}

// Whether he is online shows elsewhere.
bool FriendPane::fShows(const Friend& who) const {
    FriendRecord now = who.record();
    now.fOnline = shown_.fOnline;
    now.lastSignIn = shown_.lastSignIn;
    return now == shown_;
}

// In the middle of the panel: at its upper edge stands the page's title.
void FriendPane::addVisitTip() {
    constexpr int kTipWidth = 120, kTipY = 150;
    plate_->listen("rollOver", this, [this, tip = make<ToolTip>(stage2d(), kTipWidth)] {
        const Rect panel = plate_->bounds(stage2d());
        tip->show(
            plate_.get(), panel.center().x, panel.y + kTipY, LS("profile.friends.visitpro"), ToolTip::kAlignBotCenter);
    });
}

// Buttons have ways of their own.
void FriendPane::onClick(Event& event) {
    for (auto* hit = dynamic_cast<DisplayObject*>(event.target()); hit && hit != this; hit = hit->parent()) {
        if (dynamic_cast<SpriteButton*>(hit)) return;
    }
    dispatchEvent(Event(VISIT));
}

void FriendPane::setStrip(const Ref<DisplayObject>& strip) {
    if (strip_ && !strip->name().empty() && strip_->name() == strip->name()) return;  // about to be tapped, maybe
    if (strip_) strip_->removeFromParent();
    strip_ = addChild(strip);
    strip_->setPosition((kWidth - strip_->width()) / 2, 8);
}

// Who he is on the social network.
void FriendPane::addNetworkName() {
    constexpr int kPicture = 28, kLeft = 3;
    const double size = std::min(TextHelper::legible(10), 15.0), step = std::max(13.0, size), height = 2 * step + 8;
    auto strip = make<Sprite>();
    DrawUtils::fillRoundRect(strip->graphics(), 0, 0, kWidth - 8, height, Colors::Ink, 9, 0.5);
    strip->addChild(make<SpriteLoader>(kPicture, kPicture, friend_->getFBPicUrl()))->setPosition(kLeft, kLeft);
    strip->addChild(SpriteFBGraph::fbIcon())->setPosition(kLeft + 18, 16);
    double y = 3;
    for (const std::string& name : {friend_->getFBFirstName(), friend_->getFBLastName()}) {
        auto line = TextHelper::buildDialogText(
            FS(name), TextFormat{.font = Klocalefont::NORMAL, .size = size, .color = Colors::Cream});
        strip->addChild(line)->setPosition(kLeft + kPicture + 8, y);
        y += step;
    }
    strip->setTouchable(false);
    setStrip(strip);
}

void FriendPane::highlight(bool fOn) {
    plate_->setAlpha(fOn ? kUnderPointer : kAtRest);
    outline_->setVisible(fOn);
}

void FriendPane::addWords() {
    const auto centred = [this](const Ref<DisplayObject>& line, double y) {
        line->setTouchable(false);
        addChild(line)->setPosition((kWidth - line->width()) / 2, y);
    };
    const double size = TextHelper::legible(13), step = size + 6, levelTop = panelHeight() - kLevelBelow;
    auto ground = addChild(make<Sprite>());  // pages can be light
    DrawUtils::fillRoundRect(ground->graphics(), 0, 0, kWidth - 6, kLevelBelow + 2 * step, Colors::Ink, 12, 0.6);
    ground->setPosition(3, levelTop - 2 * step - 4);
    ground->setTouchable(false);
    auto name = make<SpritePlayerName>(int(friend_->getNameIconId()), friend_->getName(), friend_->isPlatinum(),
                                       TextHelper::setFormat(14, Klocalefont::BOLD, Colors::Cream));
    if (name->width() > kWidth - 6) name->setScale((kWidth - 6) / name->width());
    centred(name, levelTop - 2 * step);
    if (isCrew()) return;
    const int level = std::min(friend_->getLevel(), Player::levelMax());
    centred(TextHelper::buildDialogText(
                LS("profile.friend.level", level), TextHelper::setFormat(size, Klocalefont::NORMAL, Colors::Cream)),
            levelTop);
    if (!Kworld::current().fZantalia()) return;
    auto row = make<Sprite>();
    auto clap = make<Sprite>();
    auto icon = clap->addChild(ArtLibrary::create("MC_ic_popularity"));
    icon->setScale(0.6);
    icon->setPosition(-icon->bounds(clap.get()).x, 10);
    auto count = TextHelper::buildDialogText(
        FS(StringUtils::formatInteger(friend_->getTotalPopularity().toNumber())),
        TextHelper::setFormat(size, Klocalefont::BOLD, Colors::Cream));
    Layr::listH(Layr::Left, 0, {clap, 4, count}, row.get());
    centred(row, levelTop - step);
}

// Searches find them, too.
bool FriendPane::isCrew() const {
    const Player* known = Pcache::getPlayer(friend_->getUserID());
    return known && known->isCrew();
}

// Many friends stand side by side; each picture comes when its owner is near.
void FriendPane::loadBody() {
    if (std::exchange(fAsked_, true)) return;
    if (isCrew()) {
        const std::string sign = Pcache::getPlayer(friend_->getUserID())->getCrewLogoUrl() + "/large.png";
        auto logo = body_->addChild(make<SpriteLoader>(kBodyWidth, kBodyWidth, sign));
        logo->setPosition((kWidth - kBodyWidth) / 2, (feet() - kBodyWidth) / 2);
        logo->setTouchable(false);
        return;
    }
    auto picture = make<SpriteLoader>(kBodyWidth, bodyHeight(), friend_->getBodyUrl());
    picture->setPosition((kWidth - kBodyWidth) / 2, feet() - bodyHeight());
    picture->setTouchable(false);
    body_->addChild(picture);
}

}  // namespace zantalia
