#pragma once
#include "client/assets/ArtLibrary.h"
#include "client/catalog/CharmStars.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The stars of a charm in a row: more of them, more coins.
class SpriteCharmStars : public runtime::Sprite {
public:
    SpriteCharmStars(int gems, bool fFoodBox, double size) {
        constexpr double kDrawn = 32, kApart = 0.875;
        setTouchable(false);
        const int stars = charmStars(gems, fFoodBox);
        for (int i = 0; i < stars; ++i) {
            auto star = addChild(ArtLibrary::create("MC_QV_Starrate"));
            star->setScale(size / kDrawn);
            star->setPosition(size / 2 + i * size * kApart, size / 2);
        }
    }
};

}  // namespace zantalia
