#include "client/shell/ShellExternalComponents.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/SpriteStage2d.h"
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
    : m_shell(shell),
      m_profile(make<ModuleSlot>(ShellSettings::kProfileModule)),
      m_accountCenter(make<ModuleSlot>(ShellSettings::kAccountCenterModule)),
      m_prizeWheel(make<ModuleSlot>(ShellSettings::kPrizeWheelModule)),
      m_worldMap(make<ModuleSlot>(ShellSettings::kWorldMapModule)) {
    for (ModuleSlot* slot : slots()) {
        slot->onMissing = {this, [this] { m_shell.showPopup(LS("shell.notready.title"), LS("shell.notready.text")); }};
    }
}

std::array<ModuleSlot*, 4> ShellExternalComponents::slots() const {
    return {m_profile.get(), m_accountCenter.get(), m_prizeWheel.get(), m_worldMap.get()};
}

void ShellExternalComponents::dropAll() {
    for (ModuleSlot* slot : slots()) slot->drop();
}

void ShellExternalComponents::show(DisplayObject& module) { ShellDialogContainer::getInstance()->addChild(&module); }

// --- profile ---

void ShellExternalComponents::showProfile(int userID, const std::string& tab, const TrackPath& track,
                                          bool fImageCapture) {
    if (!m_fProfileEnabled) return;
    bool fMe = userID == 0 || userID == ShellPlayers::useridMe();
    Player* player = fMe ? nullptr : Pcache::getPlayer(userID);
    if (player && player->shard != ShellPlayers::getMe()->shard) return;
    const int user = fMe ? ShellPlayers::useridMe() : userID;
    if (user <= 0) return;  // he has signed out
    m_profileUser = user;
    m_profileTab = tab.empty() ? "about" : tab;
    m_profileTrack = track;
    m_fImageCapture = fImageCapture && fMe;
    m_loadStart = m_profile->isLoaded() ? 0 : ShellStats::now();
    m_profile->use({this, &ShellExternalComponents::onProfile});
}

void ShellExternalComponents::showFriendBenefits() {
    m_fBenefitsOnly = true;
    showProfile();
}

void ShellExternalComponents::onProfile(DisplayObject& module) {
    if (m_loadStart) m_shell.getStats().onProfileLoaded(ShellStats::now() - std::exchange(m_loadStart, 0u));
    auto* profile = m_profile->as<IProfile>();
    if (!profile) return;
    if (std::exchange(m_fBenefitsOnly, false)) {
        profile->showFriendBenefits();
        return hideProfile();
    }
    module.listen("close", this, &ShellExternalComponents::onProfileClose);
    module.listen("removedFromStage", this, &ShellExternalComponents::onProfileGone);
    if (m_fImageCapture) {
        captureImage(module);
    } else {
        module.setPosition(-stage2d()->width() / 2, -stage2d()->height() / 2);
        show(module);
        m_shell.updateCrewJoinDialog(true, m_profileUser);
    }
    profile->switchUser(m_profileUser);
    profile->setTrackpath(m_profileTrack);
    profile->setBoost(m_boost);
    profile->gotoTab(m_profileTab);
    m_shell.getMessageHandler().sendPlayerActivity(PlayerActivity::kProfile);
}

// Below the shell, which hides it.
void ShellExternalComponents::captureImage(DisplayObject& module) {
    if (!m_shell.parent()) return;
    m_shell.parent()->addChildAt(Ref<DisplayObject>(&module), 0)->setPosition(0, 0);
    m_captureTimer = make<Timer>(kCaptureInterval, kCaptureTries, Listener(this, &ShellExternalComponents::onCapture));
    m_captureTimer->start();
}

void ShellExternalComponents::onCapture() {
    auto* profile = m_profile->as<IProfile>();
    if (profile && !profile->updateHeadShot(false)) return Output::trace("failed to capture avatar image");
    m_captureTimer->stop();
    if (std::exchange(m_fImageCapture, false)) m_profile->hide();  // unless he has opened it since
}

void ShellExternalComponents::onProfileClose() {
    // The profile is still in the middle of its click. By then it may have made way for a new one.
    Delayer::call(10, {this, [this, closed = Weak(m_profile->module())] {
                           if (closed && closed.get() == m_profile->module()) profileClosed();
                       }});
}

void ShellExternalComponents::profileClosed() {
    bool fFromWheel =
        isShowingProfile() && isPrizeWheelLoaded() &&
        ShellDialogContainer::getInstance()->getPrevious() == m_prizeWheel->module() && m_shell.getNumTokens() > 0;
    if (fFromWheel) {
        show(*m_prizeWheel->module());
    } else {
        hideProfile();
    }
}

// Also by Escape, or because something else takes its place.
void ShellExternalComponents::onProfileGone() {
    if (m_fImageCapture || !ShellDialogContainer::getInstance()) return;
    if (m_profileUser == ShellPlayers::useridMe()) m_shell.getMessageHandler().checkInbox();
    m_shell.updateCrewJoinDialog(false);
    m_shell.getMessageHandler().sendPlayerActivity(PlayerActivity::kNone);
    m_shell.updateQuestHint();
}

void ShellExternalComponents::refreshProfile() {
    auto* profile = m_profile->as<IProfile>();
    if (!profile || !isShowingProfile()) return;
    const IProfile::Page open = profile->page();
    profile->switchUser(open.userID, false);
    profile->gotoTab(open.tab);
}

int ShellExternalComponents::getProfileUser() const {
    const auto* profile = m_profile->as<IProfile>();
    return profile ? profile->page().userID : 0;
}

void ShellExternalComponents::hideProfile() {
    if (Props::ComponentLoading::fUnloadProfile()) {
        m_profile->drop();
    } else {
        m_profile->hide();
    }
}

void ShellExternalComponents::forceProfileReload() { m_profile->drop(); }

void ShellExternalComponents::renewProfile() {
    const auto* profile = m_profile->as<IProfile>();
    const IProfile::Page open = profile && isShowingProfile() ? profile->page() : IProfile::Page();
    forceProfileReload();
    if (open.userID) showProfile(open.userID, open.tab);
}

void ShellExternalComponents::clearProfileAvatar() {
    if (auto* profile = m_profile->as<IProfile>()) profile->clearAvatar();
}

void ShellExternalComponents::updateInventory() {
    if (auto* profile = m_profile->as<IProfile>()) profile->updateInventory();
}

void ShellExternalComponents::setBoost(const Ref<VeskBoost>& boost) {
    m_boost = boost;
    if (auto* profile = m_profile->as<IProfile>(); profile && isShowingProfile()) profile->setBoost(boost);
}

// --- account centre, made anew each time ---

void ShellExternalComponents::showAccountCenter(const std::string& tab) {
    m_accountTab = tab;
    if (!m_accountCenter->isLoading()) m_accountCenter->drop();
    m_loadStart = ShellStats::now();
    m_accountCenter->use({this, &ShellExternalComponents::onAccountCenter});
}

void ShellExternalComponents::onAccountCenter(DisplayObject& module) {
    m_shell.getStats().onAccountCenterLoaded(ShellStats::now() - std::exchange(m_loadStart, 0u));
    module.setPosition(-module.width() / 2, -module.height() / 2);
    module.listen("close", this, &ShellExternalComponents::hideAccountCenter);
    module.listen("removedFromStage", this, [] { Pcache::ensurePlayer({ShellPlayers::useridMe()}, nullptr, true); });
    show(module);
    updateSettings();
    gotoAccountTab(m_accountTab);
}

void ShellExternalComponents::gotoAccountTab(const std::string& tab) {
    auto* center = m_accountCenter->as<AccountCenterModule>();
    if (!center) return;
    if (tab == "settings") center->gotoTab(0);
    if (tab == "promotions" || tab == "sharing") center->gotoTab(2);
}

void ShellExternalComponents::updateSettings() {
    auto* center = m_accountCenter->as<AccountCenterModule>();
    if (!center) return;
    center->setHideOnlineFriends(ShellPlayers::getMe()->isFlagSet(Player::kFlagbitHideFriends));
    center->setFoodAutoEquip(ShellPlayers::getMe()->fAutoEquipFood());
}

void ShellExternalComponents::hideAccountCenter() {
    if (isShowingAccountCenter()) m_accountCenter->hide();
}

void ShellExternalComponents::forceAccountCenterReload() { m_accountCenter->drop(); }

// --- prize wheel and world map ---

void ShellExternalComponents::showPrizeWheel() {
    m_loadStart = m_prizeWheel->isLoaded() ? 0 : ShellStats::now();
    m_prizeWheel->use({this, &ShellExternalComponents::onPrizeWheel});
}

void ShellExternalComponents::onPrizeWheel(DisplayObject& module) {
    if (m_loadStart) m_shell.getStats().onPrizeWheelLoaded(ShellStats::now() - std::exchange(m_loadStart, 0u));
    module.setPosition(-324, -270);
    module.listen("close", this, &ShellExternalComponents::hidePrizeWheel);
    show(module);
    updatePrizeWheel(m_shell.getNumTokens());
}

void ShellExternalComponents::updatePrizeWheel(int tokens) {
    auto* wheel = m_prizeWheel->as<PrizeWheelModule>();
    if (!wheel) return;
    wheel->updatePlayerInfo(tokens);
    wheel->enableSound(ShellSettings::getInstance()->isAudioEnabled());
}

void ShellExternalComponents::hidePrizeWheel() { m_prizeWheel->hide(); }

// Without a map there is the menu of places.
void ShellExternalComponents::showWorldMap() {
    if (!Components::find(ShellSettings::kWorldMapModule)) return m_shell.getUI().openMenu("places");
    m_loadStart = m_worldMap->isLoaded() ? 0 : ShellStats::now();
    m_worldMap->use({this, &ShellExternalComponents::onWorldMap});
}

void ShellExternalComponents::onWorldMap(DisplayObject& module) {
    if (m_loadStart) m_shell.getStats().onWorldMapLoaded(ShellStats::now() - std::exchange(m_loadStart, 0u));
    module.listen("close", this, &ShellExternalComponents::hideWorldMap);
    if (auto* map = m_worldMap->as<WorldMapModule>()) map->updateMap();
    show(module);
}

}  // namespace zantalia
