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

    double width_, playAgainX_;
    Ref<runtime::Sprite> bg_, bg2_;  // the white flash, and the dark band that stays
    Ref<runtime::DisplayObject> spritePlayAgain_;
    Ref<ValueTween> motion_;
};

}  // namespace zantalia
