#include "client/ui/InHand.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"

namespace zantalia {

using namespace runtime;

static constexpr int kBeforeAll = 1000;

InHand::InHand(Function onMove, Function onTap, Takes takes)
    : move_(std::move(onMove)), tap_(std::move(onTap)), takes_(std::move(takes)), stage_(stageGlobal()) {
    if (stage_) setListening(true);
}

InHand::~InHand() = default;

void InHand::setListening(bool fOn) {
    const std::tuple<const char*, Listener, bool> all[] = {
        {"mouseDown", {this, &InHand::onPress}, true},
        {"mouseMove", {this, &InHand::onMove}, true},
        {"pressEnd", {this, &InHand::onRelease}, false},
        {"pressLost", {this, &InHand::onRelease}, false}};
    for (const auto& [type, listener, fCapture] : all) {
        if (fOn) {
            stage_->addEventListener(type, listener, fCapture, kBeforeAll);
        } else {
            stage_->removeEventListener(type, listener, fCapture);
        }
    }
}

void InHand::stop() {
    if (stage_) setListening(false);
    stage_ = nullptr;
}

void InHand::takePress() { fPressed_ = stage_ && stage_->takePress(*stage_); }

void InHand::onPress(MouseEvent& event) {
    if (!takes_(*event.targetAs<DisplayObject>())) return;
    event.stopPropagation();
    takePress();
    onMove(event);
}

// The finger that has just tapped a button may still slip there.
void InHand::onMove(MouseEvent& event) {
    if (fPressed_ || stage_->fingerSize() == 0) move_(stage2d()->globalToLocal(event.stagePosition()));
}

void InHand::onRelease(MouseEvent& event) {
    if (std::exchange(fPressed_, false) && event.type() == "pressEnd")
        tap_(stage2d()->globalToLocal(event.stagePosition()));
}

}  // namespace zantalia
