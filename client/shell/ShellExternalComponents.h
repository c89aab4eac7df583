#pragma once
#include <array>
#include <string>

#include "client/shell/ModuleSlot.h"
#include "client/shell/ShellModules.h"
#include "runtime/Timer.h"

namespace zantalia {

class Shell;

// Profile, account centre, prize wheel and world map: loaded when first asked for, shown in the dialog layer.
class ShellExternalComponents : public runtime::Shared {
public:
    explicit ShellExternalComponents(Shell& shell);

    // 0: the player himself. With fImageCapture it stays out of sight and only takes his picture.
    void showProfile(int userID = 0, const std::string& tab = {}, const TrackPath& track = {},
                     bool fImageCapture = false);
    void showFriendBenefits();
    void refreshProfile();
    void hideProfile();
    void forceProfileReload();
    void renewProfile();  // what is open there opens again
    void clearProfileAvatar();
    void updateInventory();
    void enableProfile(bool fOn) { m_fProfileEnabled = fOn; }
    bool isProfileEnabled() const { return m_fProfileEnabled; }
    bool isShowingProfile() const { return m_profile->isShown(); }
    int getProfileUser() const;  // who is shown: one goes on from page to page
    void setBoost(const Ref<VeskBoost>& boost);

    // "settings", "promotions", "sharing"
    void showAccountCenter(const std::string& tab = {});
    void gotoAccountTab(const std::string& tab);
    void updateSettings();
    void hideAccountCenter();
    void forceAccountCenterReload();
    bool isShowingAccountCenter() const { return m_accountCenter->isShown(); }

    void showPrizeWheel();
    void updatePrizeWheel(int tokens);
    void hidePrizeWheel();
    bool isPrizeWheelLoaded() const { return m_prizeWheel->isLoaded(); }
    bool isShowingPrizeWheel() const { return m_prizeWheel->isShown(); }

    void showWorldMap();
    void hideWorldMap() { m_worldMap->hide(); }

    // Whoever signs out leaves none behind: answers that never came would still reach them.
    void dropAll();

private:
    std::array<ModuleSlot*, 4> slots() const;
    void onProfile(runtime::DisplayObject& module);
    void captureImage(runtime::DisplayObject& module);
    void onCapture();
    void onProfileClose();
    void profileClosed();
    void onProfileGone();
    void onAccountCenter(runtime::DisplayObject& module);
    void onPrizeWheel(runtime::DisplayObject& module);
    void onWorldMap(runtime::DisplayObject& module);
    void show(runtime::DisplayObject& module);

    Shell& m_shell;
    Ref<ModuleSlot> m_profile, m_accountCenter, m_prizeWheel, m_worldMap;
    int m_profileUser = 0;
    std::string m_profileTab, m_accountTab;
    TrackPath m_profileTrack;
    bool m_fImageCapture = false;
    bool m_fBenefitsOnly = false;
    bool m_fProfileEnabled = true;
    Ref<VeskBoost> m_boost;
    std::uint32_t m_loadStart = 0;  // of a module's first load
    Ref<runtime::Timer> m_captureTimer;
};

}  // namespace zantalia
