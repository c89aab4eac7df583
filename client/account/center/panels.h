#pragma once
#include "client/account/center/Acsetting.h"

namespace zantalia {

class Player;

// Who may do what, the player's name, and coupons.
class AcpanelUserSettings : public Acpanel {
public:
    AcpanelUserSettings();
    void setHideOnlineFriends(bool fHide) { online_->select(fHide); }

private:
    Ref<Acgroup> people();
    Ref<Acgroup> self();
    Ref<Acgroup> coupons();
    Ref<AcsettingBoolean> trading();
    Ref<AcsettingCombo> language();

    Player& player_;
    Ref<AcsettingCombo> online_;
};

// When the town writes letters.
class AcpanelEmailSettings : public Acpanel {
public:
    AcpanelEmailSettings();
};

// Asks for a new name until one is taken, or the player gives up.
void askForNewName();

}  // namespace zantalia
