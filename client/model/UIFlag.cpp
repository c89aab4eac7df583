#include "client/model/UIFlag.h"

#include "client/model/Pcache.h"

namespace zantalia {

constinit const UIFlag UIFlag::TopBarVisible(1);
constinit const UIFlag UIFlag::DWSurveyComplete(2);
constinit const UIFlag UIFlag::fDazmoraRanOutOfCoins(4);
constinit const UIFlag UIFlag::ZorIntro(16);
constinit const UIFlag UIFlag::HatchlingTutorialFinished(32);
constinit const UIFlag UIFlag::HideQuestHintHelp(64);
constinit const UIFlag UIFlag::HideQuestHeads(128);
constinit const UIFlag UIFlag::BattleStationWelcome(256);
constinit const UIFlag UIFlag::DisableBragBagAutoPopulate(1024);
constinit const UIFlag UIFlag::ShowCoins(2048);

const std::vector<const UIFlag*>& UIFlag::rguiflag() {
    static const std::vector<const UIFlag*> all = {
        &TopBarVisible,  &DWSurveyComplete,          &fDazmoraRanOutOfCoins,
        &ZorIntro,       &HatchlingTutorialFinished, &HideQuestHintHelp,
        &HideQuestHeads, &BattleStationWelcome,      &DisableBragBagAutoPopulate,
        &ShowCoins};
    return all;
}

bool UIFlag::fEnabled() const { return fEnabledForPlayer(*Pcache::playerMe()); }

void UIFlag::setFEnabled(bool fEnabled) const {
    std::uint32_t& word = Pcache::playerMe()->uiVisible;
    word = fEnabled ? word | mask_ : word & ~mask_;
    Pcache::sendUIFlags();
}

bool UIFlag::fEnabledForPlayer(const Player& player) const { return test(player.uiVisible); }

}  // namespace zantalia
