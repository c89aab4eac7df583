#pragma once
#include "client/core/tweening/ValueTween.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Ref;

// Makes an icon larger while the pointer is over it, around its middle. Whoever shows the icon keeps this.
class TweenerZoom : public runtime::Shared {
public:
    TweenerZoom(const Ref<runtime::DisplayObject>& dobToZoom, const Ref<runtime::DisplayObject>& dobHitTest,
                double factor);

    void onTweenUpdate(double value) { place(value); }
    void onTweenEnd(double value);

private:
    void zoom(bool fUp);
    void place(double fraction);

    runtime::Weak<runtime::DisplayObject> object_;
    int xCenter_, yCenter_;
    runtime::Point start_, end_;  // scale
    Ref<ValueTween> tween_;
    bool fUp_ = false;
};

}  // namespace zantalia
