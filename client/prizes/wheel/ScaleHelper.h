#pragma once
#include "client/core/time/Delayer.h"
#include "client/core/tweening/ValueTween.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// Grows an object about its middle. Raises "complete" when it has its size.
class ScaleHelper : public runtime::EventDispatcher {
public:
    explicit ScaleHelper(Ref<runtime::DisplayObject> target, double targetScale = 0, double duration = 1000)
        : target_(std::move(target)), scale_(targetScale), duration_(duration) {}
    ~ScaleHelper() override {
        if (tween_) tween_->stop();
    }

    void start(double delay = 0) {
        if (delay > 0) return void(Delayer::call(delay, {this, [this] { start(); }}));
        tween_ = runtime::make<ValueTween>(this, target_->scaleX(), scale_, duration_);
    }
    void setEndScale(double scale) { scale_ = scale; }
    void setDuration(double duration) { duration_ = duration; }

    void onTweenUpdate(double scale) {
        const double x = target_->x() + target_->width() / 2, y = target_->y() + target_->height() / 2;
        target_->setScale(scale);
        target_->setPosition(x - target_->width() / 2, y - target_->height() / 2);
    }
    void onTweenEnd(double scale) {
        onTweenUpdate(scale);
        dispatchEvent(runtime::Event("complete"));
    }

private:
    Ref<runtime::DisplayObject> target_;
    double scale_, duration_;
    Ref<ValueTween> tween_;
};

}  // namespace zantalia
