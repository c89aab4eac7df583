#pragma once
#include <string>

#include "client/diag/Tracking.h"
#include "client/model/VeskBoost.h"

namespace zantalia {

// What the shell asks of the modules that it shows as dialogs. Each raises "close".
class IProfile {
public:
    virtual ~IProfile() = default;
    virtual void switchUser(int userid, bool fRecordInHistory = true) = 0;  // whoever was shown is one step back
    virtual void setTrackpath(const TrackPath& path) = 0;
    virtual void setBoost(const Ref<VeskBoost>& boost) = 0;
    virtual void gotoTab(const std::string& tab) = 0;
    struct Page {
        int userID = 0;
        std::string tab;
    };
    virtual Page page() const = 0;  // that is open
    virtual void showFriendBenefits() = 0;
    virtual void updateInventory() = 0;
    virtual void clearAvatar() = 0;
    // Takes the player's picture for the server. False while his figure is not ready.
    virtual bool updateHeadShot(bool fAllClothesLoaded) = 0;
};

class AccountCenterModule {
public:
    virtual ~AccountCenterModule() = default;
    virtual void gotoTab(int index) = 0;
    virtual void setHideOnlineFriends(bool fHide) = 0;
    virtual void setFoodAutoEquip(bool fEquip) = 0;
};

class PrizeWheelModule {
public:
    virtual ~PrizeWheelModule() = default;
    virtual void updatePlayerInfo(int tokens) = 0;
    virtual void enableSound(bool fOn) = 0;
};

class WorldMapModule {
public:
    virtual ~WorldMapModule() = default;
    virtual void updateMap() = 0;
};

// The content of a ModuleMenu. A link may ask for one part of it; unknown names do nothing.
class MenuModule {
public:
    virtual ~MenuModule() = default;
    virtual void gotoMenu(const std::string& submenu) = 0;
};

}  // namespace zantalia
