#pragma once
#include "client/ui/Colors.h"
#include "client/ui/Lazyscroll.h"
#include "client/ui/ScrollGuard.h"

namespace zantalia {

class EventLazyimgSelectionChanged : public runtime::Event {
public:
    static constexpr char EVENT[] = "event_lazyimg_selection_changed";
    EventLazyimgSelectionChanged(Ref<Lazyimg> lazyimgOld, Ref<Lazyimg> lazyimgNew)
        : Event(EVENT), lazyimgOld(std::move(lazyimgOld)), lazyimgNew(std::move(lazyimgNew)) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<EventLazyimgSelectionChanged>(lazyimgOld, lazyimgNew);
    }
    const Ref<Lazyimg> lazyimgOld, lazyimgNew;  // either may be none
};

// A long list of which only the cells in view have images. Raises EventLazyimgSelectionChanged and "contents_changed".
class SpriteListboxLazy : public runtime::Sprite, public ScrollGuard {
public:
    using Cells = Lazyscroll::Cells;

    struct Options {
        bool fVert = true;
        int crocoGrid = 1;  // cells side by side
        int duGridSpacing = 0;
        int cimageToStore = -1;  // images kept of cells out of view; -1: the usual number
        bool fSupportSelection = true;
        std::uint32_t colorBackground = Colors::Paper;
        double alphaBackground = 1;
        std::optional<StyScrollBar> styScrollbar = {};
        Ref<runtime::DisplayObject> dobScrollGutter = {};
    };
    SpriteListboxLazy(int widthOuter, int heightOuter, Options options);
    SpriteListboxLazy(int widthOuter, int heightOuter) : SpriteListboxLazy(widthOuter, heightOuter, Options()) {}

    int getDxWidthOuter() const { return dxOuter_; }
    int getDyHeightOuter() const { return dyOuter_; }
    int dxWidthInner() const { return dxInner_; }
    int dyHeightInner() const { return dyInner_; }
    int duScrollbarMinor() const { return int(fVert_ ? scrollbar_->width() : scrollbar_->height()); }
    ScrollerDob* scroller() const { return scroller_.get(); }
    bool fSupportSelection() const { return fSupportSelection_; }
    std::uint32_t colorBackground;  // these two show at the next redraw
    double alphaBackground;

    bool fShowScrollbar() const { return scrollbar_->visible(); }
    void setFShowScrollbar(bool fShow);
    bool fAutoShowScrollbar() const { return fAutoShow_; }  // only while the content does not fit
    void setFAutoShowScrollbar(bool fAuto);
    void setWheelStep(int step) { scrollbar_->setWheelStep(step); }
    void setScaleScrollbar(double scale) { scroller_->setScaleScrollbar(scale); }
    void setDuExtraContentFetch(int du) { lazyscroll_->setDuExtraContentFetch(du); }
    void setFSupressContentUpdate(bool fSupress) { lazyscroll_->setFSupressContentUpdate(fSupress); }
    void addTouchArea(DisplayObject* dob) { scroller_->addTouchArea(dob); }
    void setRadiusRoundRect(int radius);
    // fPinOppositeEdge: what is at the far edge of the view stays there.
    void resize(int widthOuter, int heightOuter, bool fForce = false, bool fPinOppositeEdge = false);

    int duScroll() const { return scroller_->duScroll(); }
    void setDuScroll(int duScroll) { scroller_->setDuScroll(duScroll); }
    double pctScroll() const { return scroller_->pctScroll(); }
    void setPctScroll(double pct) { scroller_->setPctScroll(pct); }
    int duVisible() const { return scroller_->duVisible(); }
    int duContent() const { return scroller_->duContent(); }
    int duContentPastVisible() const { return scroller_->duContentPastVisible(); }
    int computeDuScrollForVisible(const Lazyimg& lazyimg, int duFromEdge, bool fConstrain = true) const {
        return lazyscroll_->computeDuScrollForVisible(lazyimg, duFromEdge, fConstrain);
    }
    Cells computeRgLazyimgVisible() const { return lazyscroll_->computeRgLazyimgVisible(); }
    // False: it moves there, and takes no pointer meanwhile.
    bool ensureVisible(const Lazyimg* lazyimg, bool fPageMode = false, double dudtTween = 0);

    const Cells& rglazyimg() const { return lazyscroll_->rglazyimg(); }
    void refresh(Lazyimg& lazyimg) { lazyscroll_->refresh(lazyimg); }
    void add(const Ref<Lazyimg>& lazyimg) { addRange({lazyimg}); }
    void addRange(const Cells& rglazyimg);
    void insert(const Ref<Lazyimg>& lazyimg, int index);
    void remove(const Ref<Lazyimg>& lazyimg);
    void removeAll();
    // In place of all there was. By their ids the open row stays open, and what the player looks at stays where it is;
    // who looks at the top without an open row sees what is new there.
    void showAnew(const Cells& rglazyimg);

    Ref<Lazyimg> lazyimgSelected() const;
    int lazyimgSelectedIndex() const;
    void setLazyimgSelected(const Ref<Lazyimg>& lazyimg);
    void moveSelectedItemUp() { moveSelected(-1); }
    void moveSelectedItemDown() { moveSelected(1); }
    void dispose() override;

    bool fCanScroll() const override { return scroller_ && scroller_->duScrollMax() > 0; }

private:
    void setListening(Lazyimg& lazyimg, bool fListen);
    void onCellClick(runtime::Event& event);
    void showBar(bool fShow);
    void onFits();
    void moveSelected(int by);

    bool fVert_, fSupportSelection_;
    bool fAutoShow_ = false;
    int dxOuter_ = -1, dyOuter_ = -1, dxInner_ = 0, dyInner_ = 0;
    Ref<ScrollBar> scrollbar_;
    Ref<ScrollerDob> scroller_;
    Ref<LazyconDobc> lazycon_;
    Ref<Lazyscroll> lazyscroll_;
    bool fMouseBefore_ = true, fMouseChildrenBefore_ = true;  // while it moves
};

}  // namespace zantalia
