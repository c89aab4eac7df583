#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Sprite.h"

namespace zantalia {

// "YOU WON" and how much, on a plate that springs open from its lower edge, where its origin is.
class SpriteChipsWon : public runtime::Sprite {
public:
    explicit SpriteChipsWon(bool useCoinIcon);

    void setAmountWon(int amount);
    void animateIn();
    void animateOut();  // and is gone

private:
    void shine();

    Ref<runtime::DisplayObject> spriteBG_, spriteChips_, starburst_;
    Ref<LocaleTextField> tfAmount_;
    Ref<TweenHelper> spring_, fade_;
};

}  // namespace zantalia
