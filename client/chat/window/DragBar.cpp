#include "client/chat/window/DragBar.h"

#include "client/ui/SpriteStage2d.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

DragBar::DragBar(Ref<DisplayObject> handle, std::string cursor, Function onMove, Function onStop)
    : handle_(std::move(handle)), cursor_(std::move(cursor)), move_(std::move(onMove)), stop_(std::move(onStop)) {
    handle_->addEventListener("mouseOver", {this, [this] { showCursor(true); }});
    handle_->addEventListener("mouseOut", {this, [this] { showCursor(false); }});
    handle_->addEventListener("mouseDown", {this, &DragBar::onDown});
}

DragBar::~DragBar() = default;

void DragBar::close() {
    if (!handle_) return;
    if (grab_) onRelease();
    handle_.reset();
    move_ = stop_ = nullptr;
}

void DragBar::showCursor(bool fShow) const {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!cursor || grab_) return;
    fShow ? cursor->show(cursor_) : cursor->hide();
}

void DragBar::onDown() {
    if (!handle_ || !handle_->stage()) return;
    showCursor(true);
    last_ = {stage2d()->mouseX(), stage2d()->mouseY()};
    grab_ = make<PointerGrab>(PointerGrab::Until::Release, PointerGrab::Function(this, &DragBar::onMove),
                              PointerGrab::Function(this, &DragBar::onRelease));
}

// Towards the handle's own place nothing moves.
static double leading(double change, double pointer, double origin) {
    return (pointer > origin && change < 0) || (pointer < origin && change > 0) ? 0 : change;
}

void DragBar::onMove(Point at) {
    const Point origin = SpriteStage2d::mapCoordToGlobal(handle_.get(), {0, 0});
    dx_ = leading(at.x - last_.x, at.x, origin.x);
    dy_ = leading(at.y - last_.y, at.y, origin.y);
    last_ = at;
    move_();
}

void DragBar::onRelease() {
    if (const Ref<PointerGrab> grab = std::exchange(grab_, nullptr)) grab->stop();
    showCursor(false);
    stop_();
}

}  // namespace zantalia
