/*
 * Turns press, move and release on a handle into distances for its owner. onMove() stores the
 * distance and then calls move_, which reads it through dxMouseChange() and dyMouseChange(); stop_
 * follows at the end of the drag.
 */
#include "client/chat/window/DragBar.h"

#include "client/ui/Drag.h"
#include "client/ui/SpriteStage2d.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

DragBar::DragBar(Ref<DisplayObject> handle, std::string cursor, Function onMove, Function onStop)
    : handle_(std::move(handle)), cursor_(std::move(cursor)), move_(std::move(onMove)), stop_(std::move(onStop)) {
    handle_->listen("mouseOver", this, [this] { showCursor(true); });
    handle_->listen("mouseOut", this, [this] { showCursor(false); });
    Drag::follow(
        *handle_,
        {.begin = {this, &DragBar::onPress}, .move = {this, &DragBar::onMove}, .end = {this, &DragBar::onRelease}});
}

DragBar::~DragBar() = default;

void DragBar::close() {
    if (!handle_) return;
    // Ends a running drag properly, so that the cursor goes and the owner hears of the stop.
    if (fDragging_) onRelease();
    handle_.reset();
    move_ = stop_ = nullptr;
}

void DragBar::showCursor(bool fShow) const {
    WorldCursor* cursor = WorldCursor::getInstance();
    // The cursor stays during a drag even if the pointer leaves the handle. Hence onPress() shows
    // it before setting fDragging_, and onRelease() clears that before hiding it.
    if (!cursor || fDragging_) return;
    fShow ? cursor->show(cursor_) : cursor->hide();
}

void DragBar::onPress() {
    showCursor(true);
    last_ = {stage2d()->mouseX(), stage2d()->mouseY()};
    fDragging_ = true;
}

// Towards the handle's own place nothing moves.
static double leading(double change, double pointer, double origin) {
    // With the handle stopped at 100, a pointer going from 130 to 120 gives 0, from 130 to 140
    // gives 10.
    return (pointer > origin && change < 0) || (pointer < origin && change > 0) ? 0 : change;
}

void DragBar::onMove() {
    if (!handle_) return;
    const Point at{stage2d()->mouseX(), stage2d()->mouseY()};
    const Point origin = SpriteStage2d::mapCoordToGlobal(handle_.get(), {0, 0});
    dx_ = leading(at.x - last_.x, at.x, origin.x);
    dy_ = leading(at.y - last_.y, at.y, origin.y);
    last_ = at;
    move_();
}

void DragBar::onRelease() {
    fDragging_ = false;
    showCursor(false);
    stop_();
}

}  // namespace zantalia
