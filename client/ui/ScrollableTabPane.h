#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/ui/Colors.h"
#include "client/ui/ScrollGuard.h"
#include "client/ui/Scroller.h"

namespace zantalia {

// A background with content that scrolls, and a scroll bar that hides while the content fits. Whoever changes the
// content calls updateScrollBar with its length.
class ScrollableTabPane : public runtime::Sprite, public ScrollGuard {
public:
    static constexpr char SCROLLBAR_VISIBILITY_CHANGED[] = "scrollbar_visibility_changed";
    static constexpr char SCROLLPOS_CHANGED[] = "scrollpos_changed";

    struct Options {
        bool fScroll = false;  // has a scroll bar
        bool hScroll = false;  // scrolls across
        int topMargin = 8, bottomMargin = 4;
        std::uint32_t color = Colors::Paper;
        double alpha = 1;
        int roundedRadius = 0;
        std::optional<StyScrollBar> styScroll = {};
        Ref<runtime::DisplayObject> dobScrollGutter = {};
    };
    ScrollableTabPane(int width, int height, Options options);
    ScrollableTabPane(int width, int height) : ScrollableTabPane(width, height, Options()) {}

    void setWheelStep(int step);
    // Slides the content into place, in milliseconds.
    void scrollIn(int tickDuration, int tickDelay = 0, bool fScrollToBottom = false);
    void resize(int width, int height);
    virtual void showScrollBar(bool fShow);
    void scrollTo(int pos) { m_scroller->setDuScroll(pos); }
    int getScrollPosition() const { return m_scroller->duScroll(); }
    double getScrollPercent() const { return m_scroller->pctScroll(); }
    void makeItemVisible(const DisplayObject& child);
    virtual void clear();
    void insert(const Ref<DisplayObject>& dob) { m_contents->addChild(dob); }
    void remove(const Ref<DisplayObject>& dob);
    void updateScrollBar(int paneSize);
    void setBackgroundColor(std::uint32_t color, double alpha = 1);
    void setBorderColor(int color);  // -1: none
    void setAutoHideScrollBar(bool fEnable);
    int getWidth() const { return int(m_contents->scrollRect()->width); }
    int getScrollbarWidth() const { return m_scrollBar ? int(m_scrollBar->width()) : 0; }
    bool isScrollbarVisible() const { return m_scrollBar && m_scrollBar->visible(); }
    runtime::Sprite* getContents() const { return m_contents.get(); }
    int duVisible() const { return m_scroller->duVisible(); }

    bool fCanScroll() const override { return m_scroller && m_scroller->duScrollMax() > 0; }

protected:
    virtual void onDuScroll();

    std::uint32_t m_backgroundColor;
    double m_backgroundAlpha;
    int m_borderColor = -1;
    Ref<ScrollBar> m_scrollBar;
    Ref<ScrollerDob> m_scroller;
    Ref<runtime::Sprite> m_contents;
    int m_paneRoundRadius;
    int m_topMargin, m_bottomMargin, m_leftMargin, m_rightMargin;
    bool m_autoHideScrollBar = true;
    bool m_hScroll;
    int m_paneWidth, m_paneHeight;

private:
    void clipContents();

    Ref<ValueTween> m_scrollIn;
};

}  // namespace zantalia
