#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "client/model/Item.h"
#include "client/prizes/wheel/ScaleHelper.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Tells what the player has won, with its picture.
class PrizeDisplay : public runtime::Sprite {
public:
    static constexpr double kWidth = 280, kHeight = 125;

    PrizeDisplay();

    void showPrize(const Ref<Item>& item);
    void hide(bool fAnimate = true);

private:
    void slide(const Ref<runtime::DisplayObject>& object, double x, double duration, double delay = 0);
    void pulse(double from, double to);

    Ref<LocaleTextField> line_, name_;
    Ref<runtime::DisplayObject> picture_;
    std::vector<Ref<TweenHelper>> slides_;
    Ref<ScaleHelper> growing_;
    Ref<ValueTween> glow_;
};

}  // namespace zantalia
