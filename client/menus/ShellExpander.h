#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/ui/Scroller.h"

namespace zantalia {

// A panel that slides up from the line on which it stands. Its upper edge can be dragged. Raises "resize", "opened" and
// "closed".
class ShellExpander : public runtime::Sprite {
public:
    static constexpr double m_heightMin = 92, m_heightMax = 592;

    ShellExpander(double width, double height);

    virtual void open(double fraction = 1);
    void close(bool fAnimate = true);
    bool isOpen() const { return m_fOpen; }
    runtime::Sprite* getContentContainer() const { return m_content.get(); }
    runtime::Sprite* spriteResize() const { return m_handle.get(); }

    bool scrollEnabled() const { return bool(m_content->scrollRect()); }
    void setScrollEnabled(bool fScroll);
    virtual void updateScrollBar(bool fToEnd = true);
    virtual void setContentHeight(double height);
    double getScrollPosition() const { return m_scroller->duScroll(); }
    void setBackgroundAlpha(double alpha) { m_background->setAlpha(alpha); }

    double width() const override { return m_width; }
    double height() const override { return m_height; }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    Ref<ScrollerDob> m_scroller;

private:
    void showScrolled();
    void slideTo(double y, bool fAnimate);
    void onSlideEnd();
    void layout();
    void showHandle(bool fOver);
    void onPress();
    void endDrag();
    void onDrag();

    double m_width, m_height, m_contentHeight = 0;
    bool m_fOpen = false;
    Ref<ScrollBar> m_scrollBar;
    Ref<runtime::Sprite> m_content, m_handle;
    Ref<DisplayObject> m_background, m_thumb, m_thumbOver;
    Ref<ValueTween> m_slide;
    bool m_fDragging = false;
    double m_grabbedAt = 0, m_grabbedHeight = 0;
};

}  // namespace zantalia
