#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "client/core/tweening/ValueTween.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Moves a property between an off and an on value whenever it is switched; a switch on the way goes back from there.
class TweenerToggleProperty : public runtime::Shared {
public:
    TweenerToggleProperty(runtime::DisplayObject* object, std::string property, double valueOff, double valueOn,
                          int dtickOffToOn, int dtickOnToOff, bool fInitialOn, bool fOnStageOptimize = false,
                          bool fRemoveWithOff = false, EasingFunction easing = nullptr);

    void setFOn(bool fOn) { setWithDelay(fOn, 0); }
    bool fTweening() const { return bool(tween_); }
    void setWithDelay(bool fOn, int dtickDelay);

private:
    void arrived(bool fOn, double dest);

    runtime::Weak<runtime::DisplayObject> object_;
    std::string property_;
    double valueOff_, valueOn_;
    int dtickOffToOn_, dtickOnToOff_;
    bool fOnStageOptimize_, fRemoveWithOff_;
    EasingFunction easing_;
    Ref<TweenHelper> tween_;
    bool fOn_;
};

// A square that flies from one rectangle to another and is gone.
class SpriteSquareMove : public runtime::Sprite {
public:
    SpriteSquareMove(runtime::Container* parent, runtime::Rect start, runtime::Rect end, std::uint32_t color,
                     double alphaStart, double alphaEnd, int dtickDuration);
    static Ref<SpriteSquareMove> createDobToDob(
        const runtime::DisplayObject& start, const runtime::DisplayObject& end, std::uint32_t color,
        double alphaStart = 0.75, double alphaEnd = 0.75, int dtickDuration = 500, bool fForceUseStage = false);
    void start();
    void onTweenUpdate(double value);
    void onTweenEnd(double value);

private:
    runtime::Weak<runtime::Container> container_;
    runtime::Rect from_, to_;
    double alphaStart_, alphaEnd_;
    int duration_;
    Ref<ValueTween> tween_;
};

}  // namespace zantalia
