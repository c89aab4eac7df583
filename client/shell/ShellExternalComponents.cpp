#include "client/shell/ShellExternalComponents.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/protocol/ShellStats.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/world/PlayerActivity.h"

namespace zantalia {

using namespace runtime;

static constexpr double kCaptureInterval = 1000;
static constexpr int kCaptureTries = 20;

ShellExternalComponents::ShellExternalComponents(Shell& shell)
    : shell_(shell),
      profile_(make<ModuleSlot>(ShellSettings::kProfileModule)),
      accountCenter_(make<ModuleSlot>(ShellSettings::kAccountCenterModule)),
      prizeWheel_(make<ModuleSlot>(ShellSettings::kPrizeWheelModule)),
      worldMap_(make<ModuleSlot>(ShellSettings::kWorldMapModule)) {
    for (ModuleSlot* slot : slots()) {
        slot->onMissing = {this, [this] { shell_.showPopup(LS("shell.notready.title"), LS("shell.notready.text")); }};
    }
}

std::array<ModuleSlot*, 4> ShellExternalComponents::slots() const {
    return {profile_.get(), accountCenter_.get(), prizeWheel_.get(), worldMap_.get()};
}

void ShellExternalComponents::dropAll() {
    for (ModuleSlot* slot : slots()) slot->drop();
}

void ShellExternalComponents::show(DisplayObject& module) { ShellDialogContainer::getInstance()->addChild(&module); }

// --- profile ---

void ShellExternalComponents::showProfile(int userid, const std::string& tab, const TrackPath& track,
                                          bool fImageCapture) {
    if (!fProfileEnabled_) return;
    bool fMe = userid == 0 || userid == ShellPlayers::useridMe();
    Player* player = fMe ? nullptr : Pcache::getPlayer(userid);
    if (player && player->shard != ShellPlayers::getMe()->shard) return;
    const int shown = fMe ? ShellPlayers::useridMe() : userid;
    if (shown <= 0) return;  // he has signed out
    profileUser_ = shown;
    profileTab_ = tab.empty() ? "about" : tab;
    profileTrack_ = track;
    fImageCapture_ = fImageCapture && fMe;
    loadStart_ = profile_->isLoaded() ? 0 : ShellStats::now();
    profile_->use({this, &ShellExternalComponents::onProfile});
}

void ShellExternalComponents::showFriendBenefits() {
    fBenefitsOnly_ = true;
    showProfile();
}

void ShellExternalComponents::onProfile(DisplayObject& module) {
    if (loadStart_) shell_.getStats().onProfileLoaded(ShellStats::now() - std::exchange(loadStart_, 0u));
    auto* profile = profile_->as<IProfile>();
    if (!profile) return;
    if (std::exchange(fBenefitsOnly_, false)) {
        profile->showFriendBenefits();
        return hideProfile();
    }
    module.listen("close", this, &ShellExternalComponents::onProfileClose);
    module.listen("removedFromStage", this, &ShellExternalComponents::onProfileGone);
    if (fImageCapture_) {
        captureImage(module);
    } else {
        module.setPosition(-stage2d()->width() / 2, -stage2d()->height() / 2);
        show(module);
        shell_.updateCrewJoinDialog(true, profileUser_);
    }
    profile->switchUser(profileUser_);
    profile->setTrackpath(profileTrack_);
    profile->setBoost(boost_);
    profile->gotoTab(profileTab_);
    shell_.getMessageHandler().sendPlayerActivity(PlayerActivity::kProfile);
}

// Below the shell, which hides it.
void ShellExternalComponents::captureImage(DisplayObject& module) {
    if (!shell_.parent()) return;
    shell_.parent()->addChildAt(Ref<DisplayObject>(&module), 0)->setPosition(0, 0);
    captureTimer_ = make<Timer>(kCaptureInterval, kCaptureTries, Listener(this, &ShellExternalComponents::onCapture));
    captureTimer_->start();
}

void ShellExternalComponents::onCapture() {
    auto* profile = profile_->as<IProfile>();
    if (profile && !profile->updateHeadShot(false)) return Output::trace("failed to capture avatar image");
    captureTimer_->stop();
    if (std::exchange(fImageCapture_, false)) profile_->hide();  // unless he has opened it since
}

void ShellExternalComponents::onProfileClose() {
    // The profile is still in the middle of its click. By then it may have made way for a new one.
    Delayer::call(10, {this, [this, closed = Weak(profile_->module())] {
                           if (closed && closed.get() == profile_->module()) profileClosed();
                       }});
}

void ShellExternalComponents::profileClosed() {
    bool fFromWheel =
        isShowingProfile() && isPrizeWheelLoaded() &&
        ShellDialogContainer::getInstance()->getPrevious() == prizeWheel_->module() && shell_.getNumTokens() > 0;
    if (fFromWheel) {
        show(*prizeWheel_->module());
    } else {
        hideProfile();
    }
}

// Also by Escape, or because something else takes its place.
void ShellExternalComponents::onProfileGone() {
    if (fImageCapture_ || !ShellDialogContainer::getInstance()) return;
    if (profileUser_ == ShellPlayers::useridMe()) shell_.getMessageHandler().checkInbox();
    shell_.updateCrewJoinDialog(false);
    shell_.getMessageHandler().sendPlayerActivity(PlayerActivity::kNone);
    shell_.updateQuestHint();
}

void ShellExternalComponents::refreshProfile() {
    auto* profile = profile_->as<IProfile>();
    if (!profile || !isShowingProfile()) return;
    const IProfile::Page open = profile->page();
    profile->switchUser(open.userID, false);
    profile->gotoTab(open.tab);
}

int ShellExternalComponents::getProfileUser() const {
    const auto* profile = profile_->as<IProfile>();
    return profile ? profile->page().userID : 0;
}

void ShellExternalComponents::hideProfile() {
    if (Props::ComponentLoading::fUnloadProfile()) {
        profile_->drop();
    } else {
        profile_->hide();
    }
}

void ShellExternalComponents::forceProfileReload() { profile_->drop(); }

void ShellExternalComponents::renewProfile() {
    const auto* profile = profile_->as<IProfile>();
    const IProfile::Page open = profile && isShowingProfile() ? profile->page() : IProfile::Page();
    forceProfileReload();
    if (open.userID) showProfile(open.userID, open.tab);
}

void ShellExternalComponents::clearProfileAvatar() {
    if (auto* profile = profile_->as<IProfile>()) profile->clearAvatar();
}

void ShellExternalComponents::updateInventory() {
    if (auto* profile = profile_->as<IProfile>()) profile->updateInventory();
}

void ShellExternalComponents::setBoost(const Ref<VeskBoost>& boost) {
    boost_ = boost;
    if (auto* profile = profile_->as<IProfile>(); profile && isShowingProfile()) profile->setBoost(boost);
}

// --- account centre, made anew each time ---

void ShellExternalComponents::showAccountCenter(const std::string& tab) {
    accountTab_ = tab;
    if (!accountCenter_->isLoading()) accountCenter_->drop();
    loadStart_ = ShellStats::now();
    accountCenter_->use({this, &ShellExternalComponents::onAccountCenter});
}

void ShellExternalComponents::onAccountCenter(DisplayObject& module) {
    shell_.getStats().onAccountCenterLoaded(ShellStats::now() - std::exchange(loadStart_, 0u));
    module.setPosition(-module.width() / 2, -module.height() / 2);
    module.listen("close", this, &ShellExternalComponents::hideAccountCenter);
    module.listen("removedFromStage", this, [] { Pcache::ensurePlayer({ShellPlayers::useridMe()}, nullptr, true); });
    show(module);
    updateSettings();
    gotoAccountTab(accountTab_);
}

void ShellExternalComponents::gotoAccountTab(const std::string& tab) {
    auto* center = accountCenter_->as<AccountCenterModule>();
    if (!center) return;
    if (tab == "settings") center->gotoTab(0);
    if (tab == "promotions" || tab == "sharing") center->gotoTab(2);
}

void ShellExternalComponents::updateSettings() {
    auto* center = accountCenter_->as<AccountCenterModule>();
    if (!center) return;
    center->setHideOnlineFriends(ShellPlayers::getMe()->isFlagSet(Player::kFlagbitHideFriends));
    center->setFoodAutoEquip(ShellPlayers::getMe()->fAutoEquipFood());
}

void ShellExternalComponents::hideAccountCenter() {
    if (isShowingAccountCenter()) accountCenter_->hide();
}

void ShellExternalComponents::forceAccountCenterReload() { accountCenter_->drop(); }

// --- prize wheel and world map ---

void ShellExternalComponents::showPrizeWheel() {
    loadStart_ = prizeWheel_->isLoaded() ? 0 : ShellStats::now();
    prizeWheel_->use({this, &ShellExternalComponents::onPrizeWheel});
}

void ShellExternalComponents::onPrizeWheel(DisplayObject& module) {
    if (loadStart_) shell_.getStats().onPrizeWheelLoaded(ShellStats::now() - std::exchange(loadStart_, 0u));
    module.setPosition(-324, -270);
    module.listen("close", this, &ShellExternalComponents::hidePrizeWheel);
    show(module);
    updatePrizeWheel(shell_.getNumTokens());
}

void ShellExternalComponents::updatePrizeWheel(int tokens) {
    auto* wheel = prizeWheel_->as<PrizeWheelModule>();
    if (!wheel) return;
    wheel->updatePlayerInfo(tokens);
    wheel->enableSound(ShellSettings::getInstance()->isAudioEnabled());
}

void ShellExternalComponents::hidePrizeWheel() { prizeWheel_->hide(); }

// Without a map there is the menu of places.
void ShellExternalComponents::showWorldMap() {
    if (!Components::find(ShellSettings::kWorldMapModule)) return shell_.getUI().openMenu("places");
    loadStart_ = worldMap_->isLoaded() ? 0 : ShellStats::now();
    worldMap_->use({this, &ShellExternalComponents::onWorldMap});
}

void ShellExternalComponents::onWorldMap(DisplayObject& module) {
    if (loadStart_) shell_.getStats().onWorldMapLoaded(ShellStats::now() - std::exchange(loadStart_, 0u));
    module.listen("close", this, &ShellExternalComponents::hideWorldMap);
    if (auto* map = worldMap_->as<WorldMapModule>()) map->updateMap();
    show(module);
}

}  // namespace zantalia
