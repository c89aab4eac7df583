#pragma once
#include "client/slots/ThemedMachine.h"

namespace zantalia {

// Vodedudo Jackpot, the jewel box: free spins, drawers behind a wheel, and pearls that gather until one may crack a
// safe.
class VodedudoJackpot : public ThemedMachine {
public:
    VodedudoJackpot();
    static const SlotTheme& look();

private:
    void updateUI() override;
    void playWinSound(double winnings) override;
    void setRetentionBonus(int count) override;
};

}  // namespace zantalia
