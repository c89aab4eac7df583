#pragma once
#include "client/account/center/panels.h"
#include "client/boot/Component.h"
#include "client/shell/ShellModules.h"

namespace zantalia {

// The player's account: what he is, until when, and pages of settings. They show once the server has told his details.
// Raises "close".
class AccountCenter2 : public runtime::Sprite, public IComponentParams, public AccountCenterModule {
public:
    bool initComponent(const Ref<NamedValues>& params) override;

    void gotoTab(int index) override;
    void setHideOnlineFriends(bool fHide) override;
    void setFoodAutoEquip(bool fAutoEquip) override;

private:
    // Much depends on his membership, and on whether he has saved his character.
    using Standing = std::tuple<bool, bool, std::optional<Date>, std::optional<Date>, bool>;
    static Standing standing();
    void load();
    void onNews();
    void build();
    void onDetails(ParamsReceivedCharacterDetails* details);
    static void offerSecretQuestion(const Player& player);
    void addStatus(const Player& player);
    void addTabs();
    void addFooter(const Player& player);

    struct Tab {
        Ref<Acpanel> panel;
        Ref<runtime::Sprite> label;
    };
    std::vector<Tab> tabs_;
    Ref<AcpanelUserSettings> settings_;
    Ref<SMessengerAccountCenter> messenger_;
    Ref<Player> player_;  // none until the server has told
    Standing standing_ = standing();
    int tab_ = 0;  // that is open, or will be
};

}  // namespace zantalia
