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
    void scrollTo(int pos) { scroller_->setDuScroll(pos); }
    int getScrollPosition() const { return scroller_->duScroll(); }
    double getScrollPercent() const { return scroller_->pctScroll(); }
    void makeItemVisible(const DisplayObject& child);
    virtual void clear();
    void insert(const Ref<DisplayObject>& dob) { contents_->addChild(dob); }
    void remove(const Ref<DisplayObject>& dob);
    void updateScrollBar(int paneSize);
    void setBackgroundColor(std::uint32_t color, double alpha = 1);
    void setBorderColor(int color);  // -1: none
    void setAutoHideScrollBar(bool fEnable);
    int getWidth() const { return int(contents_->scrollRect()->width); }
    int getScrollbarWidth() const { return scrollBar_ ? int(scrollBar_->width()) : 0; }
    bool isScrollbarVisible() const { return scrollBar_ && scrollBar_->visible(); }
    runtime::Sprite* getContents() const { return contents_.get(); }
    int duVisible() const { return scroller_->duVisible(); }

    bool fCanScroll() const override { return scroller_ && scroller_->duScrollMax() > 0; }

protected:
    virtual void onDuScroll();

    std::uint32_t backgroundColor_;
    double backgroundAlpha_;
    int borderColor_ = -1;
    Ref<ScrollBar> scrollBar_;
    Ref<ScrollerDob> scroller_;
    Ref<runtime::Sprite> contents_;
    int paneRoundRadius_;
    int topMargin_, bottomMargin_, leftMargin_, rightMargin_;
    bool autoHideScrollBar_ = true;
    bool hScroll_;
    int paneWidth_, paneHeight_;

private:
    void clipContents();

    Ref<ValueTween> scrollIn_;
};

}  // namespace zantalia
