/*
 * Slides a wide room sideways until a chosen point comes into view. scrollTo sets a target for the
 * room's middle, update moves x_ towards it frame by frame, and setX or jumpTo put it there at
 * once. Targets pass through held, which keeps the room's ends out of the window.
 */
#include "client/rooms/RoomScroller.h"

#include <algorithm>
#include <cmath>

#include "client/core/helpers/SpriteStage2d.h"

namespace zantalia {

static constexpr double kMiddle = SpriteStage2d::designWidth / 2;
// It gathers speed in about this time, and slows down over the last quarter of a second.
static constexpr double kGather = 180;
static constexpr double kSlowDown = 0.25;

void RoomScroller::readFromXML(const runtime::Xml& scroll) {
    fEnabled_ = scroll.flag("enabled", true);
    if (double speed = scroll.number("speed", 0); speed > 0) usualSpeed_ = speed;
    threshold_ = scroll.integer("threshold", threshold_);
}

// Not so far that the window would show what lies beyond the room's ends.
double RoomScroller::held(double x) const {
    // Half of what the room has over the window: 1400 in a window of 1000 gives 200 either way,
    // and a narrower room gives 0, which pins it to the middle.
    const double way = std::max(0.0, width_ * scale_ - SpriteStage2d::window().width) / 2;
    return std::clamp(x, kMiddle - way, kMiddle + way);
}

void RoomScroller::setScale(double scale) {
    scale_ = scale;
    fScrolling_ = false;
}

void RoomScroller::setX(double x) {
    x_ = target_ = held(x);
    fScrolling_ = false;
    velocity_ = 0;
}

bool RoomScroller::canScroll() const { return fEnabled_ && width_ > SpriteStage2d::window().width; }

bool RoomScroller::canScrollToX(double x) const { return fEnabled_ && held(x) == x; }

void RoomScroller::scrollTo(double roomX, int threshold, int speed) {
    const runtime::Rect window = SpriteStage2d::window();
    const double seenAt = x_ + roomX * scale_;
    const int border = threshold == -1 ? threshold_ : threshold;
    speed_ = speed;
    if (std::min(seenAt - window.x, window.right() - seenAt) >= border) {
        if (threshold != -1) fScrolling_ = false;
        return;
    }
    target_ = held(kMiddle - roomX * scale_);
    fScrolling_ = fEnabled_ && std::abs(target_ - x_) >= 1;
}

void RoomScroller::jumpTo(double roomX) {
    setX(kMiddle - roomX * scale_);
    speed_ = 0;
}

void RoomScroller::update(double milliseconds) {
    const double way = target_ - x_, seconds = std::min(milliseconds, 100.0) / 1000;
    const double speed = speed_ > 0 ? speed_ : usualSpeed_;
    // At 600 pixels a second braking begins 150 before the target, since 150 / 0.25 is 600.
    const double wanted = std::clamp(way / kSlowDown, -speed, speed);
    velocity_ += (wanted - velocity_) * std::min(1.0, milliseconds / kGather);
    const double step = velocity_ * seconds;
    // A velocity left from an earlier target may point away from the new one; such a step must not
    // count as arriving.
    if (std::abs(way) < 0.5 || (step != 0 && std::abs(step) >= std::abs(way) && step * way > 0)) return setX(target_);
    x_ += step;
}

}  // namespace zantalia
