#include "client/menus/ShellExpander.h"

#include <algorithm>
#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"
#include "client/world/WorldCursor.h"

namespace zantalia {

using namespace runtime;

static constexpr double kExpandTime = 500;
static constexpr double kContentTop = 12, kEdge = 16;  // above and below the content together
static constexpr double kHandleWidth = 60, kHandleHeight = 15;

ShellExpander::ShellExpander(double width, double height)
    : scroller_(make<ScrollerDob>(true, int(height - kEdge), 0)),
      width_(width),
      height_(height),
      scrollBar_(make<ScrollBar>(int(height - kEdge), nullptr, false, StyScrollBar::Profile3ScrollBar())),
      content_(make<Sprite>()),
      handle_(make<Sprite>()),
      background_(ArtLibrary::create("Menu_PopUp_BG")),
      thumb_(ArtLibrary::create("Drag_Thumb")),
      thumbOver_(ArtLibrary::create("Drag_Thumb_MouseOver")) {
    setVisible(false);
    background_->setName("bkg");
    addChild(background_);
    content_->setY(kContentTop);
    addChild(content_);
    // Fingers need more than the thumb.
    DrawUtils::fillRect(handle_->graphics(), -20, -14, kHandleWidth + 40, kHandleHeight + 18, 0, 0);
    handle_->addChild(thumb_);
    handle_->addChild(thumbOver_);
    thumbOver_->setVisible(false);
    handle_->setMouseChildren(false);
    handle_->setMouseEnabled(false);
    handle_->listen("rollOver", this, [this] { showHandle(true); });
    handle_->listen("rollOut", this, [this] { showHandle(fDragging_); });
    Drag::follow(*handle_, {.begin = {this, &ShellExpander::onPress},
                            .move = {this, &ShellExpander::onDrag},
                            .end = {this, &ShellExpander::endDrag}});
    addChild(handle_);
    scroller_->setScrollbar(scrollBar_);
    scroller_->addTouchArea(content_.get());
    scroller_->listen(Scroller::DUSCROLL, this, &ShellExpander::showScrolled);
    scrollBar_->setVisible(false);
    layout();
}

void ShellExpander::layout() {
    background_->setWidth(width_);
    background_->setHeight(height_);
    handle_->setPosition((width_ - kHandleWidth) / 2, -kHandleHeight / 2);
    scrollBar_->resize(int(height_ - kEdge));
    scrollBar_->setPosition(width_ - scrollBar_->width() - 2, 8);
    showScrolled();
}

// --- sliding ---

void ShellExpander::open(double fraction) {
    if (fOpen_) return;
    fOpen_ = true;
    setVisible(true);
    slideTo(-height_ * fraction, true);
    dispatchEvent(Event("opened"));
}

void ShellExpander::close(bool fAnimate) {
    if (!fOpen_) return;
    fOpen_ = false;
    handle_->setMouseEnabled(false);
    endDrag();
    slideTo(0, fAnimate);
    dispatchEvent(Event("closed"));
}

void ShellExpander::slideTo(double y, bool fAnimate) {
    if (slide_) slide_->stop();
    auto end = [this](double at) {
        setY(at);
        onSlideEnd();
    };
    if (!fAnimate) return end(y);
    slide_ = make<ValueTween>(ValueTween::Function(this, [this](double at) { setY(at); }),
                              ValueTween::Function(this, end), this->y(), y, kExpandTime);
}

void ShellExpander::onSlideEnd() {
    handle_->setMouseEnabled(fOpen_);
    if (!fOpen_) removeFromParent();
}

// --- size ---

void ShellExpander::setWidth(double width) {
    if (width == width_) return;
    width_ = width;
    layout();
    dispatchEvent(Event("resize"));
}

void ShellExpander::setHeight(double height) {
    if (height == height_) return;
    height_ = height;
    if (fOpen_) slideTo(-height, false);
    layout();
    if (scrollEnabled()) updateScrollBar(true);
    dispatchEvent(Event("resize"));
}

void ShellExpander::showHandle(bool fOver) {
    thumbOver_->setVisible(fOver);
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!cursor) return;
    if (fOver) {
        cursor->show(WorldCursor::ST_CURSOR_RESIZE);
    } else {
        cursor->hide();
    }
}

void ShellExpander::onPress() {
    showHandle(true);
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->freeze(true);
    grabbedAt_ = stage2d()->mouseY();
    grabbedHeight_ = height_;
    fDragging_ = true;
}

void ShellExpander::endDrag() {
    if (!std::exchange(fDragging_, false)) return;
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->freeze(false);
    showHandle(false);
}

void ShellExpander::onDrag() {
    if (fDragging_) setHeight(std::clamp(grabbedHeight_ - (stage2d()->mouseY() - grabbedAt_), heightMin_, heightMax_));
}

// --- scrolling ---

void ShellExpander::setScrollEnabled(bool fScroll) {
    content_->graphics().clear();
    if (fScroll) {
        content_->setScrollRect(Rect{});
        addChild(scrollBar_);
        updateScrollBar(false);
    } else {
        content_->setScrollRect(std::nullopt);
        scrollBar_->removeFromParent();
        scroller_->setDuContent(0);
    }
}

void ShellExpander::updateScrollBar(bool fToEnd) {
    if (!scrollEnabled()) return;
    const double window = height_ - kEdge, content = contentHeight_ + kEdge;
    scroller_->setDuVisible(int(window));
    scroller_->setDuContent(int(std::ceil(content)));
    if (fToEnd) scroller_->setDuScroll(scroller_->duScrollMax());
    scrollBar_->setVisible(!scroller_->fContentFullyVisible());
    // Fingers and the wheel move it also between what lies in it.
    content_->graphics().clear();
    DrawUtils::fillRect(content_->graphics(), 0, 0, width_, std::max(window, content), 0, 0);
    showScrolled();
}

void ShellExpander::setContentHeight(double height) {
    if (height == contentHeight_) return;
    contentHeight_ = height;
    updateScrollBar(false);
}

void ShellExpander::showScrolled() {
    if (scrollEnabled()) content_->setScrollRect(Rect{0, double(scroller_->duScroll()), width_, height_ - kEdge});
}

}  // namespace zantalia
