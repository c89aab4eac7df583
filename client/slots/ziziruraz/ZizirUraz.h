#pragma once
#include "client/slots/ThemedMachine.h"

namespace zantalia {

// Zizir Uraz!, the sushi bar: three plates bring a bonus game, and its cooks have their own way to be glad of a win.
class ZizirUraz : public ThemedMachine {
public:
    ZizirUraz();
    static const SlotTheme& look();

private:
    static constexpr int BIG_WIN = 20, HUGE_WIN = 100;  // times the bet per line

    void setUIEnabled(bool fEnabled) override;
    void updateUI() override;
    void playWinSound(double winnings) override;
    void onChipAnimationComplete(double winnings) override;
    void stopAllAnimation() override;

    Ref<SpriteButton> btnMaxBet_;
    Ref<runtime::Clip> animationWinBig_, animationWinHuge_;
    Ref<RoomSound> sndAnimationBigWin_, sndAnimationHugeWin_;
    Ref<Cancellable> clip_;  // that is about to play
};

}  // namespace zantalia
