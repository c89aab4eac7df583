#include "client/ui/StepScrollBar.h"

#include <cmath>

#include "client/ui/Drag.h"

namespace zantalia {

static constexpr double kStepLength = 100;

StepScrollBar::StepScrollBar(int length)
    : bar_(addChild(runtime::make<ScrollBar>(length, nullptr, true, StyScrollBar{.thickness = 28}))) {
    bar_->listen("scroll", this, &StepScrollBar::onScroll);
    setVisible(false);
}

void StepScrollBar::setScrollStepByLength(int steps, int shown) {
    steps_ = std::max(steps, 0);
    setVisible(steps_ > 0);
    bar_->setRange(0, steps_ * kStepLength);
    bar_->setWindowLength(shown * kStepLength);
    setIndexedPosition(step_);
}

void StepScrollBar::setIndexedPosition(int step) {
    step = std::clamp(step, 0, steps_);
    bar_->setScrollPosition(step * kStepLength);
    take(step);
}

void StepScrollBar::addDragArea(runtime::DisplayObject& area) {
    Drag::follow(
        area, {.begin = {this, &StepScrollBar::onDrag}, .move = {this, &StepScrollBar::onMove}, .reach = Drag::kReach});
    area.listen("mouseWheel", this, &StepScrollBar::onWheel);
}

void StepScrollBar::onWheel(runtime::MouseEvent& wheel) {
    constexpr double kNotch = 3;  // lines
    wheel.stopPropagation();
    turned_ -= wheel.delta() / kNotch;
    const int steps = int(turned_);
    turned_ -= steps;
    if (steps) setIndexedPosition(step_ + steps);
}

void StepScrollBar::onDrag(runtime::MouseEvent& press) {
    held_ = mouseX();
    setIndexedPosition(step_ + (held_ < globalToLocal(press.stagePosition()).x ? 1 : -1));
}

void StepScrollBar::onMove() {
    constexpr double kWayForOne = 90;
    const int steps = int((held_ - mouseX()) / kWayForOne);
    if (!steps) return;
    held_ -= steps * kWayForOne;
    setIndexedPosition(step_ + steps);
}

void StepScrollBar::onScroll() { take(int(std::lround(bar_->scrollPosition() / kStepLength))); }

void StepScrollBar::take(int step) {
    if (std::exchange(step_, step) != step) dispatchEvent(runtime::Event("scroll"));
}

}  // namespace zantalia
