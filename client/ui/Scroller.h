#pragma once
#include "client/core/tweening/Steps.h"
#include "client/ui/ScrollBar.h"

namespace zantalia {

// A window on something longer. Raises "korvane_event_duscroll" after each change of its place, and
// "event_content_fully_visible" when the content begins or ends to fit.
class Scroller : public runtime::EventDispatcher {
public:
    static constexpr char DUSCROLL[] = "korvane_event_duscroll";
    static constexpr char CONTENT_FULLY_VISIBLE[] = "event_content_fully_visible";

    Scroller(bool fVert, int duVisible, int duContent);

    bool fVert() const { return fVert_; }
    int duScroll() const { return duScroll_; }
    virtual void setDuScroll(int duScroll) { moveTo(std::clamp(duScroll, 0, duScrollMax())); }
    void setDuScrollFree(int duScroll) { moveTo(duScroll); }  // past the ends
    int duVisible() const { return duVisible_; }
    void setDuVisible(int duVisible);
    int duContent() const { return duContent_; }
    void setDuContent(int duContent);
    int duScrollMax() const { return std::max(duContent_ - duVisible_, 0); }
    double pctScroll() const { return duScrollMax() ? double(duScroll_) / duScrollMax() : 0; }
    void setPctScroll(double pct) { setDuScroll(int(pct * duScrollMax())); }
    int duContentPastVisible() const { return std::max(duContent_ - duVisible_ - duScroll_, 0); }
    bool fContentFullyVisible() const { return duContent_ <= duVisible_; }

protected:
    virtual void changed() {}

private:
    void moveTo(int duScroll);
    void sizesChanged();

    bool fVert_;
    bool fFits_;
    int duScroll_ = 0, duVisible_, duContent_;
};

// Also moved by fingers, the wheel and a scroll bar. It lets go of a drag slowly.
class ScrollerDob : public Scroller, public Stepping {
public:
    using Scroller::Scroller;

    void addTouchArea(runtime::DisplayObject* dob);
    void setScrollbar(Ref<ScrollBar> scrollbar);
    void setScaleScrollbar(double scale);
    void setDuScroll(int duScroll) override;

    bool step(double now) override;

protected:
    void changed() override;

private:
    void onPress(runtime::Event& event);
    void onMove();
    void onRelease();
    void onWheel(runtime::Event& event);
    double pointerAlong() const;

    Ref<ScrollBar> scrollbar_;
    runtime::Weak<runtime::DisplayObject> area_;  // that is pressed
    bool fDragging_ = false;
    double pressedAt_ = 0, scrollAtPress_ = 0;
    double lastPlace_ = 0, lastTime_ = 0, speed_ = 0;  // pixels a second
    double flying_ = 0;                                // the exact place
};

}  // namespace zantalia
