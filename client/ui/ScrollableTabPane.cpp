#include "client/ui/ScrollableTabPane.h"

#include <stdexcept>

#include "client/ui/DrawUtils.h"
#include "client/ui/Palette.h"
#include "client/ui/ScrollIn.h"

namespace zantalia {

using namespace runtime;

constexpr int kRoomBelow = 30;  // that the content gets at its end

ScrollableTabPane::ScrollableTabPane(int width, int height, Options options)
    : m_backgroundColor(options.color),
      m_backgroundAlpha(options.alpha),
      m_contents(addChild(make<Sprite>())),
      m_paneRoundRadius(options.roundedRadius),
      m_topMargin(options.topMargin),
      m_bottomMargin(options.bottomMargin),
      m_leftMargin(options.topMargin),
      m_rightMargin(options.bottomMargin),
      m_hScroll(options.hScroll),
      m_paneWidth(width),
      m_paneHeight(height) {
    const bool hScroll = m_hScroll;
    m_contents->setPosition(hScroll ? m_leftMargin : 0, hScroll ? 0 : m_topMargin);
    if (options.fScroll) {
        Ref<DisplayObject>& gutter = options.dobScrollGutter;
        if (!gutter && hScroll && options.alpha > 0) {
            auto plain = make<Sprite>();
            DrawUtils::fillRect(plain->graphics(), 0, 0, 20, 20, options.color);
            gutter = plain;
        }
        m_scrollBar = addChild(make<ScrollBar>(hScroll ? width : height, gutter, hScroll, options.styScroll));
        m_scrollBar->setPosition(
            hScroll ? 0 : width - m_scrollBar->width(), hScroll ? height - m_scrollBar->height() : 0);
        m_scrollBar->setVisible(false);
    }
    m_scroller = make<ScrollerDob>(!hScroll, hScroll ? width : height, 0);
    m_scroller->addTouchArea(this);
    if (m_scrollBar) m_scroller->setScrollbar(m_scrollBar);
    m_scroller->listen(Scroller::DUSCROLL, this, [this] { onDuScroll(); });
    resize(width, height);
    ScrollableTabPane::showScrollBar(false);
}

void ScrollableTabPane::setWheelStep(int step) {
    if (m_scrollBar) m_scrollBar->setWheelStep(step);
}

void ScrollableTabPane::resize(int width, int height) {
    m_paneWidth = width;
    m_paneHeight = height;
    m_scroller->setDuVisible(m_hScroll ? width : height);
    graphics().clear();
    graphics().noLine();
    graphics().beginFill(Palette::here(m_backgroundColor), m_backgroundAlpha);
    double filled = width - (isScrollbarVisible() && !m_hScroll ? m_scrollBar->width() : 0);
    graphics().drawRoundRect(0, 0, filled, height, m_paneRoundRadius, m_paneRoundRadius);
    graphics().endFill();
    if (m_borderColor != -1) DrawUtils::drawRect(graphics(), 0, 0, width, height, std::uint32_t(m_borderColor));
    if (m_scrollBar) m_scrollBar->resize(m_hScroll ? width : height);
    clipContents();
    setScrollRect(Rect{0, 0, double(width), double(height)});
}

void ScrollableTabPane::clipContents() {
    Rect clip{0, 0, double(m_paneWidth), double(m_paneHeight)};
    if (m_scrollBar && m_hScroll) {
        clip.width = std::max(m_paneWidth - m_rightMargin - m_leftMargin, 0);
        clip.height = m_scrollBar->y();
    } else if (m_scrollBar) {
        clip.width = m_scrollBar->x() + (isScrollbarVisible() ? 0 : m_scrollBar->width());
        clip.height = std::max(m_paneHeight - m_topMargin - m_bottomMargin, 0);
    }
    (m_hScroll ? clip.x : clip.y) = m_scroller->duScroll();
    m_contents->setScrollRect(clip);
}

void ScrollableTabPane::showScrollBar(bool fShow) {
    if (!m_scrollBar) return;
    Rect clip = *m_contents->scrollRect();
    if (m_hScroll) {
        clip.height = m_scrollBar->y() + (fShow ? 0 : m_scrollBar->height());
    } else {
        clip.width = m_scrollBar->x() + (fShow ? 0 : m_scrollBar->width());
    }
    m_contents->setScrollRect(clip);
    m_scrollBar->setVisible(fShow);
    if (fShow) scrollTo(0);
    dispatchEvent(Event(SCROLLBAR_VISIBILITY_CHANGED));
}

void ScrollableTabPane::updateScrollBar(int paneSize) {
    m_scroller->setDuContent(paneSize + kRoomBelow);
    if (m_scroller->duScrollMax() == 0) {
        if (m_autoHideScrollBar && isScrollbarVisible()) showScrollBar(false);
    } else if (m_scrollBar && !m_scrollBar->visible()) {
        showScrollBar(true);
    }
}

void ScrollableTabPane::setAutoHideScrollBar(bool fEnable) {
    m_autoHideScrollBar = fEnable;
    if (!fEnable) showScrollBar(true);
}

void ScrollableTabPane::onDuScroll() {
    Rect clip = *m_contents->scrollRect();
    (m_hScroll ? clip.x : clip.y) = m_scroller->duScroll();
    m_contents->setScrollRect(clip);
    dispatchEvent(Event(SCROLLPOS_CHANGED));
}

void ScrollableTabPane::makeItemVisible(const DisplayObject& child) {
    Rect bounds = child.bounds(this);
    if (bounds.bottom() > m_scroller->duVisible()) {
        scrollTo(int(getScrollPosition() + bounds.bottom() - m_scroller->duVisible()));
    } else if (bounds.y < 0) {
        scrollTo(int(getScrollPosition() + bounds.y));
    }
}

void ScrollableTabPane::clear() {
    m_contents->removeChildren();
    m_scroller->setDuContent(0);
    scrollTo(0);
}

void ScrollableTabPane::remove(const Ref<DisplayObject>& dob) {
    if (dob->parent() != m_contents.get()) throw std::invalid_argument("Not a child of this pane");
    m_contents->removeChild(dob);
}

void ScrollableTabPane::setBackgroundColor(std::uint32_t color, double alpha) {
    m_backgroundColor = color;
    m_backgroundAlpha = alpha;
    resize(m_paneWidth, m_paneHeight);
}

void ScrollableTabPane::setBorderColor(int color) {
    m_borderColor = color;
    resize(m_paneWidth, m_paneHeight);
}

void ScrollableTabPane::scrollIn(int tickDuration, int tickDelay, bool fScrollToBottom) {
    if (m_scrollIn) m_scrollIn->stop();
    m_scrollIn = zantalia::scrollIn(*m_scroller, tickDuration, tickDelay, fScrollToBottom);
}

}  // namespace zantalia
