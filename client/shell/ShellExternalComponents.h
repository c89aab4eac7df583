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
    void showProfile(int userid = 0, const std::string& tab = {}, const TrackPath& track = {},
                     bool fImageCapture = false);
    void showFriendBenefits();
    void refreshProfile();
    void hideProfile();
    void forceProfileReload();
    void renewProfile();  // what is open there opens again
    void clearProfileAvatar();
    void updateInventory();
    void enableProfile(bool fOn) { fProfileEnabled_ = fOn; }
    bool isProfileEnabled() const { return fProfileEnabled_; }
    bool isShowingProfile() const { return profile_->isShown(); }
    int getProfileUser() const;  // who is shown: one goes on from page to page
    void setBoost(const Ref<VeskBoost>& boost);

    // "settings", "promotions", "sharing"
    void showAccountCenter(const std::string& tab = {});
    void gotoAccountTab(const std::string& tab);
    void updateSettings();
    void hideAccountCenter();
    void forceAccountCenterReload();
    bool isShowingAccountCenter() const { return accountCenter_->isShown(); }

    void showPrizeWheel();
    void updatePrizeWheel(int tokens);
    void hidePrizeWheel();
    bool isPrizeWheelLoaded() const { return prizeWheel_->isLoaded(); }
    bool isShowingPrizeWheel() const { return prizeWheel_->isShown(); }

    void showWorldMap();
    void hideWorldMap() { worldMap_->hide(); }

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

    Shell& shell_;
    Ref<ModuleSlot> profile_, accountCenter_, prizeWheel_, worldMap_;
    int profileUser_ = 0;
    std::string profileTab_, accountTab_;
    TrackPath profileTrack_;
    bool fImageCapture_ = false;
    bool fBenefitsOnly_ = false;
    bool fProfileEnabled_ = true;
    Ref<VeskBoost> boost_;
    std::uint32_t loadStart_ = 0;  // of a module's first load
    Ref<runtime::Timer> captureTimer_;
};

}  // namespace zantalia
