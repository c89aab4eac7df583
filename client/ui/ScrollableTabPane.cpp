#include "client/ui/ScrollableTabPane.h"

#include <stdexcept>

#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/ScrollIn.h"

namespace zantalia {

using namespace runtime;

constexpr int kRoomBelow = 30;  // that the content gets at its end

ScrollableTabPane::ScrollableTabPane(int width, int height, Options options)
    : backgroundColor_(options.color),
      backgroundAlpha_(options.alpha),
      contents_(addChild(make<Sprite>())),
      paneRoundRadius_(options.roundedRadius),
      topMargin_(options.topMargin),
      bottomMargin_(options.bottomMargin),
      leftMargin_(options.topMargin),
      rightMargin_(options.bottomMargin),
      hScroll_(options.hScroll),
      paneWidth_(width),
      paneHeight_(height) {
    const bool hScroll = hScroll_;
    contents_->setPosition(hScroll ? leftMargin_ : 0, hScroll ? 0 : topMargin_);
    if (options.fScroll) {
        Ref<DisplayObject>& gutter = options.dobScrollGutter;
        if (!gutter && hScroll && options.alpha > 0) {
            auto plain = make<Sprite>();
            DrawUtils::fillRect(plain->graphics(), 0, 0, 20, 20, options.color);
            gutter = plain;
        }
        scrollBar_ = addChild(make<ScrollBar>(hScroll ? width : height, gutter, hScroll, options.styScroll));
        scrollBar_->setPosition(hScroll ? 0 : width - scrollBar_->width(), hScroll ? height - scrollBar_->height() : 0);
        scrollBar_->setVisible(false);
    }
    scroller_ = make<ScrollerDob>(!hScroll, hScroll ? width : height, 0);
    scroller_->addTouchArea(this);
    if (scrollBar_) scroller_->setScrollbar(scrollBar_);
    scroller_->listen(Scroller::DUSCROLL, this, [this] { onDuScroll(); });
    resize(width, height);
    ScrollableTabPane::showScrollBar(false);
}

void ScrollableTabPane::setWheelStep(int step) {
    if (scrollBar_) scrollBar_->setWheelStep(step);
}

void ScrollableTabPane::resize(int width, int height) {
    paneWidth_ = width;
    paneHeight_ = height;
    scroller_->setDuVisible(hScroll_ ? width : height);
    graphics().clear();
    graphics().noLine();
    graphics().beginFill(Palette::here(backgroundColor_), backgroundAlpha_);
    double filled = width - (isScrollbarVisible() && !hScroll_ ? scrollBar_->width() : 0);
    graphics().drawRoundRect(0, 0, filled, height, paneRoundRadius_, paneRoundRadius_);
    graphics().endFill();
    if (borderColor_ != -1) DrawUtils::drawRect(graphics(), 0, 0, width, height, std::uint32_t(borderColor_));
    if (scrollBar_) scrollBar_->resize(hScroll_ ? width : height);
    clipContents();
    setScrollRect(Rect{0, 0, double(width), double(height)});
}

void ScrollableTabPane::clipContents() {
    Rect clip{0, 0, double(paneWidth_), double(paneHeight_)};
    if (scrollBar_ && hScroll_) {
        clip.width = std::max(paneWidth_ - rightMargin_ - leftMargin_, 0);
        clip.height = scrollBar_->y();
    } else if (scrollBar_) {
        clip.width = scrollBar_->x() + (isScrollbarVisible() ? 0 : scrollBar_->width());
        clip.height = std::max(paneHeight_ - topMargin_ - bottomMargin_, 0);
    }
    (hScroll_ ? clip.x : clip.y) = scroller_->duScroll();
    contents_->setScrollRect(clip);
}

void ScrollableTabPane::showScrollBar(bool fShow) {
    if (!scrollBar_) return;
    Rect clip = *contents_->scrollRect();
    if (hScroll_) {
        clip.height = scrollBar_->y() + (fShow ? 0 : scrollBar_->height());
    } else {
        clip.width = scrollBar_->x() + (fShow ? 0 : scrollBar_->width());
    }
    contents_->setScrollRect(clip);
    scrollBar_->setVisible(fShow);
    if (fShow) scrollTo(0);
    dispatchEvent(Event(SCROLLBAR_VISIBILITY_CHANGED));
}

void ScrollableTabPane::updateScrollBar(int paneSize) {
    scroller_->setDuContent(paneSize + kRoomBelow);
    if (scroller_->duScrollMax() == 0) {
        if (autoHideScrollBar_ && isScrollbarVisible()) showScrollBar(false);
    } else if (scrollBar_ && !scrollBar_->visible()) {
        showScrollBar(true);
    }
}

void ScrollableTabPane::setAutoHideScrollBar(bool fEnable) {
    autoHideScrollBar_ = fEnable;
    if (!fEnable) showScrollBar(true);
}

void ScrollableTabPane::onDuScroll() {
    Rect clip = *contents_->scrollRect();
    (hScroll_ ? clip.x : clip.y) = scroller_->duScroll();
    contents_->setScrollRect(clip);
    dispatchEvent(Event(SCROLLPOS_CHANGED));
}

void ScrollableTabPane::makeItemVisible(const DisplayObject& child) {
    Rect bounds = child.bounds(this);
    if (bounds.bottom() > scroller_->duVisible()) {
        scrollTo(int(getScrollPosition() + bounds.bottom() - scroller_->duVisible()));
    } else if (bounds.y < 0) {
        scrollTo(int(getScrollPosition() + bounds.y));
    }
}

void ScrollableTabPane::clear() {
    contents_->removeChildren();
    scroller_->setDuContent(0);
    scrollTo(0);
}

void ScrollableTabPane::remove(const Ref<DisplayObject>& dob) {
    if (dob->parent() != contents_.get()) throw std::invalid_argument("Not a child of this pane");
    contents_->removeChild(dob);
}

void ScrollableTabPane::setBackgroundColor(std::uint32_t color, double alpha) {
    backgroundColor_ = color;
    backgroundAlpha_ = alpha;
    resize(paneWidth_, paneHeight_);
}

void ScrollableTabPane::setBorderColor(int color) {
    borderColor_ = color;
    resize(paneWidth_, paneHeight_);
}

void ScrollableTabPane::scrollIn(int tickDuration, int tickDelay, bool fScrollToBottom) {
    if (scrollIn_) scrollIn_->stop();
    scrollIn_ = zantalia::scrollIn(*scroller_, tickDuration, tickDelay, fScrollToBottom);
}

}  // namespace zantalia
