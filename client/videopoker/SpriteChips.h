#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// What the player has to play with. It counts to each new amount.
class SpriteChips : public runtime::Sprite {
public:
    explicit SpriteChips(bool useCoinIcon);
    void updateChips(double chips);

private:
    void onEnterFrame();

    Ref<LocaleTextField> tfChips_;
    double amountCurrent_ = -1, amountDisplay_ = -1;
};

// The Vesk that the last hand brought to who doesn't play for coins.
class SpriteVesk : public runtime::Sprite {
public:
    SpriteVesk();
    void updateVesk(int vesk);

private:
    Ref<LocaleTextField> tfVesk_;
};

}  // namespace zantalia
