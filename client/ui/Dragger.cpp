#include "client/ui/Dragger.h"

#include "client/ui/SpriteStage2d.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTremble = 2;  // pixels that a resting pointer may move

Dragger::Dragger(DisplayObject& sprite, int left, int top, int right, int bottom)
    : sprite_(&sprite), left_(left), top_(top), right_(right), bottom_(bottom) {
    sprite.addEventListener("mouseDown", {this, &Dragger::onPress});
    sprite.addEventListener("removedFromStage", {this, &Dragger::onRelease});
}

void Dragger::onPress(MouseEvent& event) {
    anchor_ = stage2d()->globalToLocal(event.stagePosition());
    fDragging_ = false;
    grab_ = make<PointerGrab>(PointerGrab::Until::Release, PointerGrab::Function(this, &Dragger::onMove),
                              PointerGrab::Function(this, [this](Point) { onRelease(); }));
}

void Dragger::onMove(Point at) {
    const Point way = {at.x - anchor_.x, at.y - anchor_.y};
    if (!fDragging_) {
        if (std::abs(way.x) <= kTremble && std::abs(way.y) <= kTremble) return;
        fDragging_ = true;
        start_ = {sprite_->x(), sprite_->y()};
        bounds_ = sprite_->bounds(stage2d());
    }
    const auto inside = [](double way, double begin, double end, int least, int most) {
        if (least >= 0) way = std::max(way, least - begin);
        if (most >= 0) way = std::min(way, most - end);
        return int(way);
    };
    dx_ = inside(way.x, bounds_.x, bounds_.right(), left_, right_);
    dy_ = inside(way.y, bounds_.y, bounds_.bottom(), top_, bottom_);
    raise(false);
}

void Dragger::onRelease() {
    if (!grab_) return;
    std::exchange(grab_, nullptr)->stop();
    if (std::exchange(fDragging_, false)) raise(true);
}

void Dragger::raise(bool fDone) {
    dispatchEvent(EventDrag(sprite_.lock(), start_.x, start_.y, dx_, dy_, fDone));
}

}  // namespace zantalia
