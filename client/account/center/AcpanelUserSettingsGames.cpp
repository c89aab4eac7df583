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
    const auto refresh = [] { Pcache::ensurePlayer({Interface::userID()}, nullptr, true); };
    food_ = gameSwitch("account.auto_equip_food", player_->fAutoEquipFood(), [this](bool fOn) {
        messenger_->sendSetUserRight(
            Player::kPermissionAutoEquipFood, fOn ? Player::kAutoEquipFoodEnabled : Player::kAutoEquipFoodDisabled);
        player_->setFAutoEquipFood(fOn);
    });
    return {
        gameSwitch("account.autospin", player_->fEnableAutoSpin(),
                   [this](bool fOn) {
                       messenger_->sendSetUserRight(Player::kPermissionAutoSpinEnabled,
                                                    fOn ? Player::kAutoSpinEnabled : Player::kAutoSpinDisabled);
                   }),
        gameSwitch("account.maxbetwarning", player_->fHideMaxBetWarning(),
                   [this, refresh](bool fOn) {
                       messenger_->sendSetUserRight(
                           Player::kPermissionHideMaxBetWarning,
                           fOn ? Player::kHideMaxBetWarning : Player::kShowMaxBetWarning, refresh);
                   }),
        gameSwitch("account.publishslotwins", player_->fPublishBigSlotWins(),
                   [this](bool fOn) {
                       messenger_->sendSetUserRight(Player::kPermissionPublishBigSlotWins,
                                                    fOn ? Player::kPublishBigWinsOn : Player::kPublishBigWinsOff);
                   }),
        food_,
        Plat::current().fTablet() ? nullptr : advancedCharms(),
        odds(),
    };
}

Ref<AcsettingBoolean> AcpanelUserSettings::gameSwitch(
    const std::string& key, bool fValue, std::function<void(bool)> change) {
    return make<AcsettingBoolean>(
        LS(key), LS(key + ".help"), fValue, AcsettingBoolean::Function(this, std::move(change)));
}

Ref<AcsettingBoolean> AcpanelUserSettings::advancedCharms() {
    return gameSwitch("account.advanced_charm_ui", player_->fShowAdvancedCharmUI(), [this](bool fOn) {
        messenger_->sendSetUserRight(Player::kPermissionShowAdvancedCharmUI,
                                     fOn ? Player::kShowAdvancedCharmUIEnabled : Player::kShowAdvancedCharmUIDisabled);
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
