#include "client/ui/TouchButtonHelper.h"

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/diag/Output.h"
#include "client/ui/Kbutton.h"
#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/WeakMap.h"

namespace zantalia {

using namespace runtime;

namespace {

constexpr double kRollTime = 250;  // ms
constexpr double kRollScale = 1.15;

class TouchHelper : public Shared {
public:
    TouchHelper(DisplayObject* object, TouchButtonHelper::Function function, bool fRoll)
        : object_(object), function_(std::move(function)), fRoll_(fRoll) {
        if (fRoll) measureRoll();
        object->listen("mouseDown", this, [this] { highlight(true); });
        object->listen("mouseOut", this, [this] {
            highlight(false);
            roll(scale_, origin_);
        });
        object->listen("pressLost", this, [this] { highlight(false); });
        object->listen("click", this, &TouchHelper::onClick);
        if (fRoll) object->listen("mouseOver", this, [this] { roll(scale_ * kRollScale, target_); });
    }

    void highlight(bool fOn) {
        if (fOn == fHighlighted_ || !object_) return;
        fHighlighted_ = fOn;
        double change = fOn ? TouchButtonHelper::D_HIGHLIGHT_BRIGHTNESS : -TouchButtonHelper::D_HIGHLIGHT_BRIGHTNESS;
        ColorTransform color = object_->colorTransform();
        color.redOffset += change;
        color.greenOffset += change;
        color.blueOffset += change;
        object_->setColorTransform(color);
    }

private:
    void onClick(MouseEvent& event) {
        KsoundButton::STANDARD()->play(object_.get());
        highlight(true);
        std::shared_ptr<Event> kept = event.clone();
        const auto act = [this, kept, wish = Wish::ofThisTap()] {
            const Wish::Doing doing(wish);
            highlight(false);
            call(static_cast<MouseEvent&>(*kept));
        };
        Delayer::call(TouchButtonHelper::DTICK_HIGHLIGHT, {this, act});
    }

    void call(MouseEvent& event) {
        try {
            function_(event);
        } catch (const std::exception& error) {
            Output::warn(error.what(), true);
        }
    }

    // The button grows about its centre.
    void measureRoll() {
        scale_ = {object_->scaleX(), object_->scaleY()};
        origin_ = {object_->x(), object_->y()};
        Point before = object_->bounds(stage2d()).center();
        object_->setScale(scale_.x * kRollScale, scale_.y * kRollScale);
        target_ = origin_ - (object_->bounds(stage2d()).center() - before);
        object_->setScale(scale_.x, scale_.y);
    }

    void roll(Point scale, Point place) {
        if (!fRoll_ || !object_) return;
        double now = Clock::now(), duration = kRollTime;
        if (!tweens_.empty()) {
            for (const Ref<TweenHelper>& tween : tweens_) tween->stop(false, true);
            double left = kRollTime - (now - rollStart_);
            if (left > 0) duration = left;
        }
        rollStart_ = now;
        tweens_.clear();
        const std::pair<const char*, double> ends[] = {
            {"x", place.x}, {"y", place.y}, {"scaleX", scale.x}, {"scaleY", scale.y}};
        for (auto [property, end] : ends) {
            double from = object_->get(property).value_or(0);
            tweens_.push_back(
                make<TweenHelper>(object_.lock(), property, from, end, duration, ParabolaEasing::ease(0.8)));
        }
        auto tweens = tweens_;
        for (std::size_t i = 0; i < tweens.size(); ++i) {
            tweens[i]->start(0, false, i == 2 ? TweenHelper::Function(this, [this] { tweens_.clear(); }) : nullptr);
        }
    }

    Weak<DisplayObject> object_;
    TouchButtonHelper::Function function_;
    bool fRoll_;
    bool fHighlighted_ = false;
    Point scale_, origin_, target_;
    std::vector<Ref<TweenHelper>> tweens_;
    double rollStart_ = 0;
};

WeakMap<Ref<TouchHelper>>& touchButtons() {
    static WeakMap<Ref<TouchHelper>> buttons;
    return buttons;
}

void fixupTouchButton(DisplayObject* object) {
    auto* sprite = dynamic_cast<Sprite*>(object);
    if (!sprite) return;
    if (!sprite->mouseEnabled()) {
        Output::error(
            "TouchButtonHelper received button Sprite that's mouseEnabled == false. This Sprite probably shouldn't be "
            "used as a button.");
    }
    sprite->setMouseChildren(false);
    sprite->setMouseEnabled(true);
}

void playClick(Event& event) { KsoundButton::STANDARD()->play(event.currentTarget()); }

}  // namespace

void TouchButtonHelper::addClickSound(DisplayObject* object) {
    fixupTouchButton(object);
    object->addEventListener("click", Listener(playClick));
}

void TouchButtonHelper::removeClickSound(DisplayObject* object) {
    object->removeEventListener("click", Listener(playClick));
}

void TouchButtonHelper::addClickAndHighlight(DisplayObject* object, Function onClickFunction, bool fUseRolloverEffect) {
    fixupTouchButton(object);
    bool fRoll = fUseRolloverEffect && !Plat::current().fSupportsTouchInput();
    touchButtons().set(object, make<TouchHelper>(object, std::move(onClickFunction), fRoll));
}

void TouchButtonHelper::removeClickAndHighlight(DisplayObject* object) { touchButtons().erase(object); }

void TouchButtonHelper::showTouchHighlight(DisplayObject* object) {
    if (Ref<TouchHelper>* touch = touchButtons().find(object)) (*touch)->highlight(true);
}

void TouchButtonHelper::hideTouchHighlight(DisplayObject* object) {
    if (Ref<TouchHelper>* touch = touchButtons().find(object)) (*touch)->highlight(false);
}

}  // namespace zantalia
