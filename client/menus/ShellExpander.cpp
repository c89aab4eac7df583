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
    : m_scroller(make<ScrollerDob>(true, int(height - kEdge), 0)),
      m_width(width),
      m_height(height),
      m_scrollBar(make<ScrollBar>(int(height - kEdge), nullptr, false, StyScrollBar::Profile3ScrollBar())),
      m_content(make<Sprite>()),
      m_handle(make<Sprite>()),
      m_background(ArtLibrary::create("Menu_PopUp_BG")),
      m_thumb(ArtLibrary::create("Drag_Thumb")),
      m_thumbOver(ArtLibrary::create("Drag_Thumb_MouseOver")) {
    setVisible(false);
    m_background->setName("bkg");
    addChild(m_background);
    m_content->setY(kContentTop);
    addChild(m_content);
    // Fingers need more than the thumb.
    DrawUtils::fillRect(m_handle->graphics(), -20, -14, kHandleWidth + 40, kHandleHeight + 18, 0, 0);
    m_handle->addChild(m_thumb);
    m_handle->addChild(m_thumbOver);
    m_thumbOver->setVisible(false);
    m_handle->setMouseChildren(false);
    m_handle->setMouseEnabled(false);
    m_handle->listen("rollOver", this, [this] { showHandle(true); });
    m_handle->listen("rollOut", this, [this] { showHandle(m_fDragging); });
    Drag::follow(*m_handle, {.begin = {this, &ShellExpander::onPress},
                             .move = {this, &ShellExpander::onDrag},
                             .end = {this, &ShellExpander::endDrag}});
    addChild(m_handle);
    m_scroller->setScrollbar(m_scrollBar);
    m_scroller->addTouchArea(m_content.get());
    m_scroller->listen(Scroller::DUSCROLL, this, &ShellExpander::showScrolled);
    m_scrollBar->setVisible(false);
    layout();
}

void ShellExpander::layout() {
    m_background->setWidth(m_width);
    m_background->setHeight(m_height);
    m_handle->setPosition((m_width - kHandleWidth) / 2, -kHandleHeight / 2);
    m_scrollBar->resize(int(m_height - kEdge));
    m_scrollBar->setPosition(m_width - m_scrollBar->width() - 2, 8);
    showScrolled();
}

// --- sliding ---

void ShellExpander::open(double fraction) {
    if (m_fOpen) return;
    m_fOpen = true;
    setVisible(true);
    slideTo(-m_height * fraction, true);
    dispatchEvent(Event("opened"));
}

void ShellExpander::close(bool fAnimate) {
    if (!m_fOpen) return;
    m_fOpen = false;
    m_handle->setMouseEnabled(false);
    endDrag();
    slideTo(0, fAnimate);
    dispatchEvent(Event("closed"));
}

void ShellExpander::slideTo(double y, bool fAnimate) {
    if (m_slide) m_slide->stop();
    auto end = [this](double at) {
        setY(at);
        onSlideEnd();
    };
    if (!fAnimate) return end(y);
    m_slide = make<ValueTween>(ValueTween::Function(this, [this](double at) { setY(at); }),
                               ValueTween::Function(this, end), this->y(), y, kExpandTime);
}

void ShellExpander::onSlideEnd() {
    m_handle->setMouseEnabled(m_fOpen);
    if (!m_fOpen) removeFromParent();
}

// --- size ---

void ShellExpander::setWidth(double width) {
    if (width == m_width) return;
    m_width = width;
    layout();
    dispatchEvent(Event("resize"));
}

void ShellExpander::setHeight(double height) {
    if (height == m_height) return;
    m_height = height;
    setY(-height);
    layout();
    if (scrollEnabled()) updateScrollBar(true);
    dispatchEvent(Event("resize"));
}

void ShellExpander::showHandle(bool fOver) {
    m_thumbOver->setVisible(fOver);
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
    m_grabbedAt = stage2d()->mouseY();
    m_grabbedHeight = m_height;
    m_fDragging = true;
}

void ShellExpander::endDrag() {
    if (!std::exchange(m_fDragging, false)) return;
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->freeze(false);
    showHandle(false);
}

void ShellExpander::onDrag() {
    if (m_fDragging)
        setHeight(std::clamp(m_grabbedHeight - (stage2d()->mouseY() - m_grabbedAt), m_heightMin, m_heightMax));
}

// --- scrolling ---

void ShellExpander::setScrollEnabled(bool fScroll) {
    m_content->graphics().clear();
    if (fScroll) {
        m_content->setScrollRect(Rect{});
        addChild(m_scrollBar);
        updateScrollBar(false);
    } else {
        m_content->setScrollRect(std::nullopt);
        m_scrollBar->removeFromParent();
        m_scroller->setDuContent(0);
    }
}

void ShellExpander::updateScrollBar(bool fToEnd) {
    if (!scrollEnabled()) return;
    const double window = m_height - kEdge, content = m_contentHeight + kEdge;
    m_scroller->setDuVisible(int(window));
    m_scroller->setDuContent(int(std::ceil(content)));
    if (fToEnd) m_scroller->setDuScroll(m_scroller->duScrollMax());
    m_scrollBar->setVisible(!m_scroller->fContentFullyVisible());
    // Fingers and the wheel move it also between what lies in it.
    m_content->graphics().clear();
    DrawUtils::fillRect(m_content->graphics(), 0, 0, m_width, std::max(window, content), 0, 0);
    showScrolled();
}

void ShellExpander::setContentHeight(double height) {
    if (height == m_contentHeight) return;
    m_contentHeight = height;
    updateScrollBar(false);
}

void ShellExpander::showScrolled() {
    if (scrollEnabled()) m_content->setScrollRect(Rect{0, double(m_scroller->duScroll()), m_width, m_height - kEdge});
}

}  // namespace zantalia
