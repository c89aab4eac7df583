#include "client/ui/Dragger.h"

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Drag.h"

namespace zantalia {

using namespace runtime;

static constexpr double kTremble = 3;  // pixels that a resting pointer may move; a finger slips as far as any tap

Dragger::Dragger(DisplayObject& sprite, int left, int top, int right, int bottom)
    : sprite_(&sprite), left_(left), top_(top), right_(right), bottom_(bottom) {
    Drag::follow(sprite, {.begin = {this, &Dragger::onBegin},
                          .move = {this, &Dragger::onMove},
                          .end = {this, [this] { raise(true); }},
                          .reach = Plat::current().fSupportsTouchInput() ? Drag::kReach : kTremble});
}

void Dragger::onBegin(MouseEvent& press) {
    anchor_ = stage2d()->globalToLocal(press.stagePosition());
    start_ = {sprite_->x(), sprite_->y()};
    bounds_ = sprite_->bounds(stage2d());
}

void Dragger::onMove(MouseEvent& event) {
    const Point way = stage2d()->globalToLocal(event.stagePosition()) - anchor_;
    const auto inside = [](double way, double begin, double end, int least, int most) {
        if (least >= 0) way = std::max(way, least - begin);
        if (most >= 0) way = std::min(way, most - end);
        return int(way);
    };
    dx_ = inside(way.x, bounds_.x, bounds_.right(), left_, right_);
    dy_ = inside(way.y, bounds_.y, bounds_.bottom(), top_, bottom_);
    raise(false);
}

void Dragger::raise(bool fDone) { dispatchEvent(EventDrag(sprite_.lock(), start_.x, start_.y, dx_, dy_, fDone)); }

}  // namespace zantalia
