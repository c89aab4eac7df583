// The rows about the sister world's games.
#include "client/account/center/panels.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/TownMemory.h"
#include "client/model/Pcache.h"

namespace zantalia {

using namespace runtime;

AcpanelUserSettings::Rows AcpanelUserSettings::games() {
    food_ = box(LS("account.auto_equip_food"), Player::kPermissionAutoEquipFood, [this](bool fOn) {
        player_->setFAutoEquipFood(fOn);
    });
    return {
        box(LS("account.autospin"), Player::kPermissionAutoSpinEnabled),
        box(LS("account.maxbetwarning"), Player::kPermissionHideMaxBetWarning,
            [](bool) { Pcache::ensurePlayer({Interface::userID()}, nullptr, true); }),
        box(LS("account.publishslotwins"), Player::kPermissionPublishBigSlotWins),
        food_,
        Plat::current().fTablet() ? nullptr : advancedCharms(),
        odds(),
    };
}

Ref<AcsettingBoolean> AcpanelUserSettings::advancedCharms() {
    return box(LS("account.advanced_charm_ui"), Player::kPermissionShowAdvancedCharmUI, [this](bool fOn) {
        player_->setFShowAdvancedCharmUI(fOn);
        player_->dispatchEvent(Event(EventShowAdvancedCharmUIChanged::TYPE));
    });
}

// Known on this device only.
Ref<AcsettingCombo> AcpanelUserSettings::odds() {
    constexpr const char* kOddsDisplay = "oddsDisplay";
    const std::string device = TownMemory::ofPlayer("rozuzir.");
    std::vector<AcsettingCombo::Choice> choices;
    for (int i = 0; i < 3; ++i) choices.push_back({i, LS("account.oddsdisp." + std::to_string(i))});
    const FString words = LS("account.oddsdisp.description.2");
    return make<AcsettingCombo>(
        Acsetting::Words{words, words}, choices, SharedObjectHelper::readNumber(kOddsDisplay, device),
        AcsettingCombo::Function(this,
                                 [device](const Value& chosen) {
                                     SharedObjectHelper::write(kOddsDisplay, chosen.number().value_or(0), true, device);
                                 }),
        LS("account.oddsdisp.name.2"));
}

}  // namespace zantalia
