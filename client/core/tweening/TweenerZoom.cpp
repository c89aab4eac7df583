#include "client/core/tweening/TweenerZoom.h"

namespace zantalia {

TweenerZoom::TweenerZoom(const Ref<runtime::DisplayObject>& dobToZoom, const Ref<runtime::DisplayObject>& dobHitTest,
                         double factor)
    : object_(dobToZoom),
      xCenter_(int(dobToZoom->x() + dobToZoom->width() / 2)),
      yCenter_(int(dobToZoom->y() + dobToZoom->height() / 2)),
      start_{dobToZoom->scaleX(), dobToZoom->scaleY()},
      end_(start_ * factor) {
    dobHitTest->listen("mouseOver", this, [this] { zoom(true); });
    dobHitTest->listen("mouseOut", this, [this] { zoom(false); });
}

void TweenerZoom::zoom(bool fUp) {
    if (tween_ && fUp == fUp_) return;
    fUp_ = fUp;
    if (tween_) {
        tween_->reverse();
    } else {
        tween_ = runtime::make<ValueTween>(this, fUp ? 0 : 1, fUp ? 1 : 0, 200);
    }
}

void TweenerZoom::onTweenEnd(double) {
    tween_ = nullptr;
    place(fUp_ ? 1 : 0);
}

void TweenerZoom::place(double fraction) {
    if (!object_) return;
    runtime::Point scale = start_ + (end_ - start_) * fraction;
    object_->setScale(scale.x, scale.y);
    object_->setPosition(xCenter_ - object_->width() / 2, yCenter_ - object_->height() / 2);
}

}  // namespace zantalia
