#include "client/garden/CritterAuraSprite.h"

#include "client/core/tweening/Tweener.h"

namespace zantalia {

static constexpr double kSmall = 0.9, kLarge = 1.1, kBreath = 3000;
static constexpr double kOverFeet = 45;  // the middle of a critter

CritterAuraSprite::CritterAuraSprite(const std::string& url, double alpha) {
    setTouchable(false);
    setAlpha(alpha);
    load(url);
}

CritterAuraSprite::~CritterAuraSprite() {
    if (breath_) breath_->stop();
}

void CritterAuraSprite::attachToObject(const runtime::DisplayObject& critter, runtime::Container& picture) {
    picture.addChildAt(Ref<CritterAuraSprite>(this), std::max(0, picture.childIndex(&critter)));
    const double scale = critter.scaleX();
    setPosition(0, -kOverFeet * scale);
    if (breath_) breath_->stop();
    breath_ =
        Tweener::mk(nullptr, this, kBreath / 2)
            ->tweenFromTo("scaleX", scale * kSmall, scale * kLarge)
            ->tweenFromTo("scaleY", scale * kSmall, scale * kLarge)
            ->setPingPong(true)
            ->setCountPlayback(0)
            ->start();
}

}  // namespace zantalia
