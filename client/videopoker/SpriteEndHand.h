#pragma once
#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The bar that sweeps over a hand that has ended, and asks for the next one. Its origin is the middle of its left edge.
class SpriteEndHand : public runtime::Sprite {
public:
    SpriteEndHand(double width, double playAgainX);

    void animateIn();
    void animateOut();  // and is gone

private:
    void showIn(double t);
    void showDark(double part);

    double m_width, m_playAgainX;
    Ref<runtime::Sprite> m_bg, m_bg2;  // the white flash, and the dark band that stays
    Ref<runtime::DisplayObject> m_spritePlayAgain;
    Ref<ValueTween> m_motion;
};

}  // namespace zantalia
