#include "client/ui/SpriteSquareMove.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

TweenerToggleProperty::TweenerToggleProperty(
    DisplayObject* object, std::string property, double valueOff, double valueOn, int dtickOffToOn, int dtickOnToOff,
    bool fInitialOn, bool fOnStageOptimize, bool fRemoveWithOff, EasingFunction easing)
    : object_(object),
      property_(std::move(property)),
      valueOff_(valueOff),
      valueOn_(valueOn),
      dtickOffToOn_(dtickOffToOn),
      dtickOnToOff_(dtickOnToOff),
      fOnStageOptimize_(fOnStageOptimize),
      fRemoveWithOff_(fRemoveWithOff),
      easing_(std::move(easing)),
      fOn_(fInitialOn) {
    object->set(property_, fInitialOn ? valueOn : valueOff);
}

void TweenerToggleProperty::setWithDelay(bool fOn, int dtickDelay) {
    if (fOn == fOn_ || !object_) return;
    fOn_ = fOn;
    if (valueOn_ == valueOff_) return;
    if (Ref<TweenHelper> tween = std::exchange(tween_, nullptr)) tween->stop(false);
    double now = object_->get(property_).value_or(0), dest = fOn ? valueOn_ : valueOff_;
    int duration = int((fOn ? dtickOffToOn_ : dtickOnToOff_) * std::abs((dest - now) / (valueOff_ - valueOn_)));
    if (duration == 0 || (fOnStageOptimize_ && !object_->stage())) {
        object_->set(property_, dest);
        return;
    }
    tween_ = make<TweenHelper>(object_.lock(), property_, now, dest, duration, easing_);
    tween_->start(dtickDelay, false, {this, [this, fOn, dest] { arrived(fOn, dest); }});
}

void TweenerToggleProperty::arrived(bool fOn, double dest) {
    tween_ = nullptr;
    if (!fOn && fRemoveWithOff_ && object_ && object_->get(property_) == dest) object_->removeFromParent();
}

// --- the square ---

constexpr double kSquare = 100;

SpriteSquareMove::SpriteSquareMove(Container* parent, Rect start, Rect end, std::uint32_t color, double alphaStart,
                                   double alphaEnd, int dtickDuration)
    : container_(parent),
      from_(start),
      to_(end),
      alphaStart_(alphaStart),
      alphaEnd_(alphaEnd),
      duration_(dtickDuration) {
    DrawUtils::fillRect(graphics(), 0, 0, kSquare, kSquare, color);
}

Ref<SpriteSquareMove> SpriteSquareMove::createDobToDob(
    const DisplayObject& start, const DisplayObject& end, std::uint32_t color, double alphaStart, double alphaEnd,
    int dtickDuration, bool fForceUseStage) {
    Container* parent = fForceUseStage ? stage2d() : SpriteHelper::getCommonAncestor(&start, &end);
    return make<SpriteSquareMove>(
        parent, start.bounds(parent), end.bounds(parent), color, alphaStart, alphaEnd, dtickDuration);
}

void SpriteSquareMove::start() {
    if (!container_) return;
    tween_ = make<ValueTween>(this, 0, 1, duration_);
    onTweenUpdate(0);
    container_->addChild(this);
}

void SpriteSquareMove::onTweenUpdate(double value) {
    auto mix = [v = std::clamp(value, 0.0, 1.0)](double a, double b) { return a + (b - a) * v; };
    setAlpha(mix(alphaStart_, alphaEnd_));
    setPosition(mix(from_.x, to_.x), mix(from_.y, to_.y));
    setScale(mix(from_.width, to_.width) / kSquare, mix(from_.height, to_.height) / kSquare);
}

void SpriteSquareMove::onTweenEnd(double) { removeFromParent(); }

}  // namespace zantalia
