#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/ui/Scroller.h"

namespace zantalia {

// A panel that slides up from the line on which it stands. Its upper edge can be dragged. Raises "resize", "opened" and
// "closed".
class ShellExpander : public runtime::Sprite {
public:
    static constexpr double heightMin_ = 92, heightMax_ = 592;

    ShellExpander(double width, double height);

    virtual void open(double fraction = 1);
    void close(bool fAnimate = true);
    bool isOpen() const { return fOpen_; }
    runtime::Sprite* getContentContainer() const { return content_.get(); }
    runtime::Sprite* spriteResize() const { return handle_.get(); }

    bool scrollEnabled() const { return bool(content_->scrollRect()); }
    void setScrollEnabled(bool fScroll);
    virtual void updateScrollBar(bool fToEnd = true);
    virtual void setContentHeight(double height);
    double getScrollPosition() const { return scroller_->duScroll(); }
    void setBackgroundAlpha(double alpha) { background_->setAlpha(alpha); }

    double width() const override { return width_; }
    double height() const override { return height_; }
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    Ref<ScrollerDob> scroller_;

private:
    void showScrolled();
    void slideTo(double y, bool fAnimate);
    void onSlideEnd();
    void layout();
    void showHandle(bool fOver);
    void onPress();
    void endDrag();
    void onDrag();

    double width_, height_, contentHeight_ = 0;
    bool fOpen_ = false;
    Ref<ScrollBar> scrollBar_;
    Ref<runtime::Sprite> content_, handle_;
    Ref<DisplayObject> background_, thumb_, thumbOver_;
    Ref<ValueTween> slide_;
    bool fDragging_ = false;
    double grabbedAt_ = 0, grabbedHeight_ = 0;
};

}  // namespace zantalia
