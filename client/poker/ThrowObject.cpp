/*
 * Moves a thing along an arc by a tween from 0 to 1, and reports the landing after the final
 * position is set.
 */
#include "client/poker/ThrowObject.h"

namespace zantalia {

ThrowObject::ThrowObject(const Ref<runtime::DisplayObject>& thing, runtime::Point from, runtime::Point to,
                         double duration)
    : thing_(thing), from_(from), to_(to) {
    const auto landed = [this](double) {
        move(1);
        dispatchEvent(runtime::Event("complete"));
    };
    way_ = runtime::make<ValueTween>(
        ValueTween::Function(this, &ThrowObject::move), ValueTween::Function(this, landed), 0, 1, duration);
    move(0);
}

void ThrowObject::move(double part) {
    constexpr double kArc = 40;
    if (!thing_) return;
    const runtime::Point at = from_ + (to_ - from_) * part;
    // The lift is 0 at both ends and 4 * 40 * 0.5 * 0.5 = 40 halfway.
    thing_->setPosition(at.x, at.y - 4 * kArc * part * (1 - part));
}

}  // namespace zantalia
