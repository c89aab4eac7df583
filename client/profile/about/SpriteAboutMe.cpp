#include "client/profile/about/SpriteAboutMe.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/CrewRanks.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/ProfilePages.h"
#include "client/profile/ProfileSettings.h"
#include "client/profile/about/SpriteAboutPane.h"
#include "client/profile/comments/CommentsTab.h"
#include "client/profile/crew/CrewPanels.h"
#include "client/shell/Shell.h"
#include "client/ui/SpriteSlider.h"

namespace zantalia {

using namespace runtime;

static const ProfilePages::Entry kAboutPage("about", [](Profile& profile) { return make<SpriteAboutMe>(profile); });

static constexpr int kPageMargin = 2, kFigureWidth = 340, kPaneGap = 5, kSmallPane = 114;
static constexpr double kZoomSaved = 500, kJustGiven = 60000;  // milliseconds

SpriteAboutMe::SpriteAboutMe(Profile& profile)
    : SpriteProfileContent(profile.playerProfilee->isCrew() ? "profile.about_crew.title" : "profile.about_me.title"),
      profile_(profile),
      profilee_(profile.playerProfilee) {
    pane_ = addChild(make<ScrollableTabPane>(
        ProfileSettings::kContentWidth - 2 * kPageMargin, ProfileSettings::contentHeight() - 2 * kPageMargin,
        ScrollableTabPane::Options{.fScroll = true, .topMargin = 0, .bottomMargin = 0, .alpha = 0}));
    pane_->setPosition(kPageMargin, kPageMargin);
    if (profilee_->isCrew()) showCrew();
    buildPanes();
    listen("removedFromStage", this, [this] {
        if (zoomSaving_) saveZoom();
    });
}

void SpriteAboutMe::showCrew() {
    if (crew_) crew_->removeFromParent();
    crew_ = addChild(make<Sprite>());
    auto logo = crew_->addChild(make<SpriteCrewLogo>(profile_));
    auto invite = crew_->addChild(make<SpriteCrewInvite>(profile_));
    invite->setPosition(8, ProfileSettings::contentHeight() - ProfileSettings::kCrewInviteHeight - 4);
    logo->setPosition(9, 8);
    logo->setScale((invite->y() - 13) / SpriteCrewLogo::kHeight);
}

bool SpriteAboutMe::fUsesAvatar() const { return !profilee_->isCrew(); }
AvatarStyle SpriteAboutMe::getAvatarStyle() {
    return {.style = AvatarStyle::kPercent,
            .depth = AvatarStyle::kBelowContent,
            .background = as<Container>(ArtLibrary::create("MC_prof_evening")),
            .pctZoom = std::clamp(profilee_->avatarZoom, 0, 100) / 100.0};
}

void SpriteAboutMe::visit(const Ref<Npath>& npath, const Npath*) {
    updateGifts();
    const Ref<Npe> way = npath->npeTail();
    if (way == ProfilePages::npe("about.sendgift")) profile_.sendGift();
    if (way == ProfilePages::npe("bragbag")) ShellSingleton::shell()->showDialog("bragbag", profilee_->getUserID());
}

// --- panes ---

void SpriteAboutMe::buildPanes() {
    pane_->clear();
    panes_.clear();
    const bool fMe = profile_.isMe(profilee_->getUserID()), fCrew = profilee_->isCrew();
    const bool fOpen = CommentsTab::isCommentsViewable(*profilee_);
    const Player& me = *Pcache::playerMe();
    const int width = pane_->getWidth() - kFigureWidth - 32;
    const auto add = [this]<class Pane>(const Ref<Pane>& pane) {
        pane_->insert(pane);
        pane->listen("resize", this, &SpriteAboutMe::layout);
        panes_.push_back(pane);
        return pane;
    };
    const bool fMember = fCrew && me.crewID == profilee_->getUserID();
    if (fMe || fCrew || fOpen)
        add(make<SpriteDescription>(width, profile_, false, fMe || profile_.fMay(CrewRanks::EDIT_ABOUT)));
    if (!fCrew) add(make<SpriteRelationships>(width, profile_));
    if (fMember) add(make<SpriteDescription>(width, profile_, true, profile_.fMay(CrewRanks::EDIT_ABOUT)));
    const bool fCoins = fMe || UIFlag::ShowCoins.fEnabledForPlayer(*profilee_);
    country_.reset();
    coins_.reset();
    if (!fCrew)
        country_ = add(make<SpriteCountryChooser>(fCoins ? width / 2 - 2 : width, kSmallPane, profile_, !fOpen));
    if (fCoins && fCrew) add(make<SpriteCoins>(width, kSmallPane, profile_, false));
    if (fCoins && !fCrew) {
        coins_ = make<SpriteCoins>(width / 2 - 3, kSmallPane, profile_, !fOpen);
        pane_->insert(coins_);
    }
    if (profilee_->crewID > 0) add(make<SpriteMyCrew>(width, profile_));
    gifts_ = add(make<SpriteGifts>(width, profile_));
    updateGifts();
    layout();
}

void SpriteAboutMe::layout() {
    int y = kPaneGap;
    for (const Ref<SpriteAboutPane>& pane : panes_) {
        pane->setPosition(kFigureWidth + 11, y);
        y += int(pane->height()) + kPaneGap;
    }
    if (coins_) coins_->setPosition(country_->x() + country_->width() + 4, country_->y());
    pane_->updateScrollBar(y);
}

void SpriteAboutMe::updateCrush() { buildPanes(); }

// --- presents ---

void SpriteAboutMe::updateGifts() {
    if (std::exchange(fGiftsRequested_, true)) return;
    ProfileMessageHandler& handler = profile_.getMessageHandler();
    handler.listen(EventReceivedGifts::RECEIVED_GIFTS, this, &SpriteAboutMe::onGifts);
    handler.requestGifts(profilee_->getUserID());
}

void SpriteAboutMe::onGifts(EventReceivedGifts& event) {
    if (event.userid != profilee_->getUserID()) return;
    profile_.getMessageHandler().removeEventListener(
        EventReceivedGifts::RECEIVED_GIFTS, {this, &SpriteAboutMe::onGifts});
    fGiftsRequested_ = false;
    if (!gifts_->show(event.rgitemgift)) return;
    layout();
    // Whoever has just given something sees it arrive.
    const double now = CacheSystemInfo::systeminfo() ? double(CacheSystemInfo::systeminfo()->dateCurrentTime()) : 0;
    const bool fNew =
        !event.rgitemgift.empty() && !profile_.isMe(event.userid) && now - event.rgitemgift[0].dateAdded <= kJustGiven;
    if (fNew) pane_->makeItemVisible(*gifts_);
}

// --- near or far ---

std::vector<TabItem> SpriteAboutMe::getTabMap() {
    if (!profile_.isMe(profilee_->getUserID())) return {};
    slider_ = make<SpriteSlider>();
    slider_->resetValue(std::clamp(profilee_->avatarZoom, 0, 100) / 100.0);
    slider_->listen("change", this, &SpriteAboutMe::onSlide);
    return {{DisplayUI::buildSlider(
                 slider_, ArtLibrary::create("MC_icon_body_zoomout"), ArtLibrary::create("MC_icon_body_zoomin")),
             150}};
}

void SpriteAboutMe::onSlide() {
    profilee_->avatarZoom = int(slider_->getValue() * 100);
    getDisplay()->setAvatarStyle();
    if (zoomSaving_) zoomSaving_->cancel();
    zoomSaving_ = Delayer::call(kZoomSaved, {this, &SpriteAboutMe::saveZoom});
}

void SpriteAboutMe::saveZoom() {
    std::exchange(zoomSaving_, nullptr)->cancel();
    profile_.getMessageHandler().sendUpdatedDetails(*profilee_, false);
}

}  // namespace zantalia
