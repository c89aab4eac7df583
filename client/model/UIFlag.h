#pragma once
#include <cstdint>
#include <vector>

namespace zantalia {

class Player;

// A player's choices for the interface, and what he was shown once. The server keeps them.
class UIFlag {
public:
    static const UIFlag TopBarVisible, DWSurveyComplete, fDazmoraRanOutOfCoins, ZorIntro, HatchlingTutorialFinished,
        HideQuestHintHelp, HideQuestHeads, BattleStationWelcome, DisableBragBagAutoPopulate, ShowCoins;
    static const std::vector<const UIFlag*>& rguiflag();

    // Of the signed-in player, whose record must be there.
    bool fEnabled() const;
    void setFEnabled(bool fEnabled) const;
    bool fEnabledForPlayer(const Player& player) const;
    bool test(std::uint32_t val) const { return val & mask_; }
    std::uint32_t mask() const { return mask_; }  // in Player::uiVisible

private:
    explicit constexpr UIFlag(std::uint32_t mask) : mask_(mask) {}
    std::uint32_t mask_;
};

}  // namespace zantalia
