#include "client/profile/badges/SpriteBadges.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/badges/SpriteBadge.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteTabletop.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kBadgesPage("badges", [](Profile& profile) { return make<SpriteBadges>(profile); });

// --- the page ---

SpriteBadges::SpriteBadges(Profile& profile) : SpriteProfileContent("profile.path.badges") {
    constexpr int kSide = 10, kTop = 44, kAbove = 50;
    const int width = ProfileSettings::kContentWidth - 2 * getMargin();
    const int height = ProfileSettings::contentHeight() - 2 * getMargin();
    DrawUtils::fillRoundRect(graphics(), getMargin(), getMargin(), width, height, Colors::Paper, 9);
    auto title = addChild(TextHelper::buildDialogText(
        LS("profile.badges.title"), TextHelper::setFormat(20, Klocalefont::BOLD, Colors::Ink)));
    title->setPosition(kSide + getMargin(), 12);
    auto help = addChild(make<SpriteButtonText>(
        Kbutton::Small(), LS("profile.badges.help.button"), Btncontrol::Function(this, &SpriteBadges::showHelp)));
    help->setPosition(ProfileSettings::kContentWidth - help->width() - kSide - getMargin(), 13);
    listen("addedToStage", this, [this, &profile, width, height] {
        if (showcase_) showcase_->removeFromParent();
        const Ref<Player>& owner = profile.playerProfilee;
        showcase_ = addChild(make<SpriteShowcase>(
            owner, profile.getMessageHandler(), profile.isMe(owner->getUserID()), width - 2 * kSide, height - kAbove));
        showcase_->setPosition(kSide + getMargin(), kTop);
        showcase_->fill();
    });
    listen("removedFromStage", this, [this] {
        if (showcase_) std::exchange(showcase_, nullptr)->removeFromParent();
    });
}

void SpriteBadges::showHelp() {
    make<DialogMessageBox>(LS("profile.badges.help.title"), LS("profile.badges.help.text"), std::nullopt, 400)
        ->showFor(*this);
}

// --- the showcase ---

// Where a badge comes to lie that nobody has moved. The first place is the card's.
static constexpr Point kPlaces[] = {{0.15, 0.21}, {0.15, 0.69}, {0.42, 0.18}, {0.42, 0.5}, {0.42, 0.82}, {0.62, 0.18},
                                    {0.62, 0.5},  {0.62, 0.82}, {0.82, 0.18}, {0.82, 0.5}, {0.82, 0.82}};

SpriteShowcase::SpriteShowcase(Ref<Player> player, ProfileMessageHandler& handler, bool fMine, int width, int height)
    : player_(std::move(player)), handler_(&handler), fMine_(fMine), width_(width), height_(height) {
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, Colors::PlumLight, 9);
    DrawUtils::drawRoundRect(graphics(), 0.5, 0.5, width - 1, height - 1, Colors::VioletLight, 9, 1, 1);
    for (const Point& at : kPlaces) {
        auto place = addChild(ArtLibrary::create(&at == kPlaces ? "Badge_CardPlace" : "Badge_Place"));
        place->setScale(height / 400.0);
        place->setPosition(at.x * width - place->width() / 2, at.y * height - place->height() / 2);
    }
    listen("removedFromStage", this, &SpriteShowcase::leave);
    stageGlobal()->listen("background", this, &SpriteShowcase::save);
}

void SpriteShowcase::fill() {
    tabletop_ = addChild(make<SpriteTabletop>(width_, height_, Colors::White, 0));
    tabletop_->enableSelection(fMine_);
    tabletop_->listen(EventTableItemChange::ITEM_CHANGE, this, &SpriteShowcase::onChange);
    handler_->listen(EventReceivedBadges::RECEIVED_BADGES, this, &SpriteShowcase::onReceived);
    handler_->requestBadges(player_->getUserID());
}

void SpriteShowcase::say(const FString& words) {
    if (label_) label_->removeFromParent();
    label_ = addChild(TextHelper::buildCenteredLabel(
        TextHelper::setFormat(16, Klocalefont::NORMAL, Colors::Cream), words, width_ - 40));
    label_->setPosition(20, height_ / 2 - 30);
}

void SpriteShowcase::onReceived(EventReceivedBadges& event) {
    if (event.userid != player_->getUserID()) return;
    handler_->removeEventListener(EventReceivedBadges::RECEIVED_BADGES, {this, &SpriteShowcase::onReceived});
    if (event.rgbditem.empty()) {
        return say(fMine_ ? LS("profile.badges.empty.me") : LS("profile.badges.empty.them", player_->getName()));
    }
    say(LS("profile.badges.loading"));
    Badges badges = event.rgbditem;
    std::ranges::stable_sort(badges, {}, &Bditem::w);
    art_ = make<Qloadmgr>(1, Qloadmgr::AllComplete(this, &SpriteShowcase::onAllArt));
    icons_ = make<Qloadmgr>(1);
    for (const Bditem& badge : badges) addBadge(badge);
    for (const Ref<DisplayObject>& one : tabletop_->getSprites()) {
        auto& badge = static_cast<SpriteBadgeBase&>(*one);
        if (badge.bditem.kbadge == Bditem::KbadgeLicense) continue;
        art_->add(make<LoaderBadge>(badge.bditem.getUrlBadgeFx(), LoaderBadge::KloadFx),
                  {&badge, [this, &badge](QloaderAsset& loader) { onPart(badge, loader); }});
    }
}

void SpriteShowcase::addBadge(const Bditem& item) {
    Ref<SpriteBadgeBase> badge;
    const bool fLicense = item.kbadge == Bditem::KbadgeLicense;
    if (fLicense) {
        badge = make<SpriteBadgeLicense>(item, player_);
    } else {
        badge = make<SpriteBadgeRegular>(item);
    }
    badge->setVisible(false);
    tabletop_->addSprite(badge, item.description);
    const auto take = [this, badge = badge.get()](QloaderAsset& loader) { onPart(*badge, loader); };
    art_->add(make<LoaderBadge>(item.getUrlBadge(), LoaderBadge::KloadBadge), {badge, take});
    if (!fLicense) icons_->add(make<LoaderBadge>(item.getUrlIcon(), LoaderBadge::KloadIcon), {badge, take});
}

void SpriteShowcase::onPart(SpriteBadgeBase& badge, QloaderAsset& loader) {
    if (badge.setLoader(static_cast<LoaderBadge&>(loader))) place(badge);
}

// One that was never placed lies anywhere, as a whole.
void SpriteShowcase::place(SpriteBadgeBase& badge) {
    Bditem& item = badge.bditem;
    if (!item.isPlaced()) {
        const Rect drawn = badge.bounds(tabletop_.get());
        const auto anywhere = [](double origin, double begin, double length, double room) {
            return (origin - begin + Bditem::anyPart() * (room - length)) / room;
        };
        item.place(
            anywhere(badge.x(), drawn.x, drawn.width, width_), anywhere(badge.y(), drawn.y, drawn.height, height_));
        item.w = badge.parent()->childIndex(&badge);
        item.fDirty = true;
    }
    badge.setPosition(item.pctX * width_, item.pctY * height_);
}

void SpriteShowcase::onAllArt() {
    if (label_) std::exchange(label_, nullptr)->removeFromParent();
    for (const Ref<DisplayObject>& badge : tabletop_->getSprites()) badge->setVisible(true);
}

void SpriteShowcase::onChange(EventTableItemChange& event) {
    auto& badge = static_cast<SpriteBadgeBase&>(*event.sprite);
    Bditem& item = badge.bditem;
    item.fDirty = true;
    item.scale = badge.scaleX();
    item.rotation = int(std::lround(badge.rotation()));
    item.place(badge.x() / width_, badge.y() / height_);
    if (!event.change.fBringToTop) return;
    const int at = badge.parent()->childIndex(&badge);
    const auto* below = static_cast<SpriteBadgeBase*>(badge.parent()->childAt(at - 1));
    item.w = at > 0 ? below->bditem.w + 1 : 0;
}

// Only one's own badges are kept as they lie: who visits changes nothing.
void SpriteShowcase::leave() {
    handler_->removeEventListener(EventReceivedBadges::RECEIVED_BADGES, {this, &SpriteShowcase::onReceived});
    for (const Ref<Qloadmgr>& loads : {art_, icons_}) {
        if (loads) loads->cancelAll();
    }
    save();
}

void SpriteShowcase::save() {
    if (!fMine_ || !tabletop_) return;
    std::vector<Bditem*> badges;
    for (const Ref<DisplayObject>& badge : tabletop_->getSprites()) {
        badges.push_back(&static_cast<SpriteBadgeBase&>(*badge).bditem);
    }
    handler_->updateBadges(badges);
}

}  // namespace zantalia
