#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/ui/Lazyimg.h"
#include "client/ui/Scroller.h"

namespace zantalia {

class Lazyscroll;

// Where a lazy list shows its cells.
class ILazycon {
public:
    virtual ~ILazycon() = default;
    virtual int dxWidth() const = 0;
    virtual int dyHeight() const = 0;
    virtual void resize(int width, int height) = 0;
    virtual void setLazyscroll(Lazyscroll* lazyscroll) = 0;
    virtual void showItem(Lazyimg& lazyimg, int xLazyimg, int yLazyimg, int dxScroll, int dyScroll) = 0;
    virtual void removeItem(Lazyimg& lazyimg) = 0;
};

// Shows LazyimgDob cells in a display container, cut to its size.
class LazyconDobc : public runtime::Shared, public ILazycon {
public:
    LazyconDobc(Ref<runtime::Container> dobc, int width, int height);

    int dxWidth() const override { return dxWidth_; }
    int dyHeight() const override { return dyHeight_; }
    void resize(int width, int height) override;
    void setLazyscroll(Lazyscroll* lazyscroll) override { lazyscroll_ = runtime::Weak<Lazyscroll>(lazyscroll); }
    void showItem(Lazyimg& lazyimg, int xLazyimg, int yLazyimg, int dxScroll, int dyScroll) override;
    void removeItem(Lazyimg& lazyimg) override;

private:
    Ref<runtime::Container> dobc_;
    runtime::Weak<Lazyscroll> lazyscroll_;
    int dxWidth_, dyHeight_;
};

// Lays cells out, shows those in view and some around it, and lets images go that were not seen for long. Raises
// "event_content_changed".
class Lazyscroll : public runtime::EventDispatcher {
public:
    static constexpr char CONTENT_CHANGED[] = "event_content_changed";
    using Cells = std::vector<Ref<Lazyimg>>;

    Lazyscroll(Ref<LazyconDobc> lazycon, Ref<ScrollerDob> scroller, bool fVert, int cimageToStore = -1,
               int crocoGrid = 1, int duGridSpacing = 0);

    const Cells& rglazyimg() const { return cells_; }
    void add(const Ref<Lazyimg>& lazyimg) { addRange({lazyimg}); }
    void addRange(const Cells& rglazyimg);
    void insert(const Ref<Lazyimg>& lazyimg, int index);
    void remove(const Ref<Lazyimg>& lazyimg);
    void removeAll();
    void refresh(Lazyimg& lazyimg);  // a new image, if it has one

    const Ref<ScrollerDob>& scroller() const { return scroller_; }
    bool fVert() const { return fVert_; }
    int duVisible() const { return scroller_->duVisible(); }
    int duContent() const { return scroller_->duContent(); }
    void setDuExtraContentFetch(int du);  // -1: half a view
    void setFSupressContentUpdate(bool fSupress);
    void onLazyconResize() { update(); }

    // The scroll position that puts the cell so far from the edge that it is nearer to.
    int computeDuScrollForVisible(const Lazyimg& lazyimg, int duFromEdge, bool fConstrain = true) const;
    Cells computeRgLazyimgVisible() const;
    // False: it moves there at that speed, in pixels a second, and calls at the end. In page mode the cell goes to the
    // view's start.
    bool ensureVisible(const Lazyimg* lazyimg, bool fPageMode = false, double dudtTween = 0,
                       runtime::Callback<void()> onDone = nullptr);

private:
    void watch(Lazyimg& lazyimg, bool fWatch);
    void onSizeChange();
    void onRefresh(runtime::Event& event);
    void contentChanged();
    void layout();
    void update();
    void whole(const std::function<void()>& work);
    void showVisible();
    void show(Lazyimg& lazyimg);
    void hide(const Ref<Lazyimg>& lazyimg);
    void dropOldImages();
    void stopMovement();

    Ref<LazyconDobc> lazycon_;
    Ref<ScrollerDob> scroller_;
    Ref<ValueTween> movement_;
    runtime::Callback<void()> movementDone_;
    Cells cells_;
    Cells shown_;
    Cells hidden_;  // that still have an image, the oldest first
    bool fVert_;
    int imagesToStore_, perRow_, spacing_;
    int extra_ = -1;
    bool fSupressed_ = false;
    bool fBusy_ = false;
    bool fDirty_ = false;
};

}  // namespace zantalia
