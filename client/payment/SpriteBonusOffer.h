#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class ImageLoadHelper;

// What residents get on top at the moment: gems, and how long that lasts. Draws itself once this is known; without a
// bonus it stays empty.
class SpriteBonusOffer : public runtime::Sprite {
public:
    SpriteBonusOffer();
    ~SpriteBonusOffer() override;

    // Counts for every offer that has not drawn yet.
    static void setBonus(int cgemBonus, int cdayBonus);

private:
    void onBonus();
    void onArt();

    runtime::Ref<ImageLoadHelper> loader_;
};

}  // namespace zantalia
