#pragma once
#include "client/account/center/Acsetting.h"
#include "client/account/center/SMessengerAccountCenter.h"
#include "client/protocol/WebserverRequest.h"

namespace zantalia {

// Raised on the player's own record.
struct EventShowAdvancedCharmUIChanged {
    static constexpr char TYPE[] = "event_show_advanced_charm_ui_changed";
};

// Who may do what, the player's address, name and password, coupons, money and games.
class AcpanelUserSettings : public Acpanel {
public:
    explicit AcpanelUserSettings(Ref<SMessengerAccountCenter> messenger);
    void setHideOnlineFriends(bool fHide) { online_->select(fHide ? 1 : 0); }
    void setFoodAutoEquip(bool fAutoEquip);

private:
    using Rows = std::vector<Ref<Acsetting>>;
    bool fSettingLocked() const;
    // A yes or no, with its text and the one behind the question mark. What follows from it comes after it was sent.
    Ref<AcsettingBoolean> box(const FString& text, Player::Permission permission,
                              const std::function<void(bool)>& then = nullptr);
    void tell(Player::Permission permission, bool fOn);
    Rows people();
    Rows self();
    void changePassword();
    Ref<AcsettingBoolean> trading();
    Ref<AcsettingBoolean> adverts();
    Ref<AcsettingCombo> language();
    Ref<AcsettingCombo> translation();

    // Membership and card.
    Rows changeCard();
    Rows cancelMembership();
    void askWhetherToCancel();
    void sendCancellation(runtime::FormVariables variables);
    Rows removeCard();
    static void onCardRemoved(const std::string& reply, const runtime::Callback<void()>& hide);

    // The games of the sister world.
    Rows games();
    Ref<AcsettingBoolean> advancedCharms();
    Ref<AcsettingCombo> odds();

    const Ref<SMessengerAccountCenter> messenger_;
    const Ref<Player> player_;
    Ref<AcsettingCombo> online_;
    Ref<AcsettingBoolean> food_;
    Ref<Acgroup> card_;
};

// When the town writes letters.
class AcpanelEmailSettings : public Acpanel {
public:
    explicit AcpanelEmailSettings(const Ref<SMessengerAccountCenter>& messenger);
};

// Ways to bring others here, and the player's account with the network.
class AcpanelCustomSharing : public Acpanel {
public:
    explicit AcpanelCustomSharing(const Ref<SMessengerAccountCenter>& messenger);
};

}  // namespace zantalia
