/*
 * Frames a lazily filled list with a background, a scroll bar and a selection. Cells are handed to
 * lazyscroll_, which holds them and works with scroller_ and lazycon_ to show those in view. The
 * frame splits its outer size between bar and cells, so a change in the bar's visibility leads to
 * a resize. The selection is not stored here but read from the flags of the cells, so it travels
 * with a cell and goes when that cell is removed.
 */
#include "client/ui/SpriteListboxLazy.h"

#include <stdexcept>

#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

SpriteListboxLazy::SpriteListboxLazy(int widthOuter, int heightOuter, Options options)
    : colorBackground(options.colorBackground),
      alphaBackground(options.alphaBackground),
      fVert_(options.fVert),
      fSupportSelection_(options.fSupportSelection),
      scrollbar_(
          make<ScrollBar>(heightOuter, std::move(options.dobScrollGutter), !options.fVert, options.styScrollbar)) {
    // Runs before scroller_ exists: it works out the inner sizes needed below and returns before
    // touching the missing parts.
    resize(widthOuter, heightOuter);
    scroller_ = make<ScrollerDob>(fVert_, fVert_ ? dyInner_ : dxInner_, 0);
    scroller_->addTouchArea(this);
    scroller_->setScrollbar(scrollbar_);
    lazycon_ = make<LazyconDobc>(addChild(make<Sprite>()), dxInner_, dyInner_);
    lazyscroll_ =
        make<Lazyscroll>(lazycon_, scroller_, fVert_, options.cimageToStore, options.crocoGrid, options.duGridSpacing);
    lazyscroll_->listen(Lazyscroll::CONTENT_CHANGED, this, [this] { dispatchEvent(Event("contents_changed")); });
    // Added after the cells' sprite, so the bar is drawn over it.
    addChild(scrollbar_);
}

void SpriteListboxLazy::resize(int widthOuter, int heightOuter, bool fForce, bool fPinOppositeEdge) {
    // The outer sizes start at -1, so the constructor's call is not mistaken for a repeat.
    if (!fForce && widthOuter == dxOuter_ && heightOuter == dyOuter_) return;
    // Must be taken before the sizes change. Scrolled to 100 with 300 visible, the far edge is
    // 400; if 200 remain visible, the pinned scroll becomes 200.
    int farEdge = scroller_ ? duScroll() + duVisible() : 0;
    dxInner_ = dxOuter_ = widthOuter;
    dyInner_ = dyOuter_ = heightOuter;
    graphics().clear();
    DrawUtils::fillRect(graphics(), 0, 0, dxOuter_, dyOuter_, colorBackground, alphaBackground);
    scrollbar_->resize(fVert_ ? dyOuter_ : dxOuter_);
    if (fVert_) {
        scrollbar_->setPosition(dxOuter_ - scrollbar_->width(), 0);
        if (scrollbar_->visible()) dxInner_ = int(scrollbar_->x());
    } else {
        scrollbar_->setPosition(0, dyOuter_ - scrollbar_->height());
        if (scrollbar_->visible()) dyInner_ = int(scrollbar_->y());
    }
    if (!scroller_) return;
    // The bar takes its room from the other axis, so the full outer size counts along the
    // scrolling direction.
    scroller_->setDuVisible(fVert_ ? dyOuter_ : dxOuter_);
    lazycon_->resize(dxInner_, dyInner_);
    if (fPinOppositeEdge) setDuScroll(farEdge - duVisible());
}

// Call this after sizing: resize draws a plain rectangle again and puts the bar back in its usual
// place.
void SpriteListboxLazy::setRadiusRoundRect(int radius) {
    if (radius <= 0) return;
    graphics().clear();
    DrawUtils::fillRoundRect(graphics(), 0, 0, dxOuter_, dyOuter_, colorBackground, radius, alphaBackground);
    scrollbar_->setY(scrollbar_->y() - 4);
}

// --- scroll bar ---

void SpriteListboxLazy::setFShowScrollbar(bool fShow) {
    if (fAutoShow_) {
        throw std::logic_error("fShowScrollbar should not be used in conjunction with fAutoShowScrollbar");
    }
    showBar(fShow);
}

void SpriteListboxLazy::showBar(bool fShow) {
    if (fShow == scrollbar_->visible()) return;
    scrollbar_->setVisible(fShow);
    // Forced, because the outer size is unchanged and only the room for the cells differs.
    resize(dxOuter_, dyOuter_, true);
}

void SpriteListboxLazy::setFAutoShowScrollbar(bool fAuto) {
    if (fAuto == fAutoShow_) return;
    fAutoShow_ = fAuto;
    const Listener follow(this, &SpriteListboxLazy::onFits);
    if (!fAuto) return scroller_->removeEventListener(Scroller::CONTENT_FULLY_VISIBLE, follow);
    scroller_->addEventListener(Scroller::CONTENT_FULLY_VISIBLE, follow);
    // Applies the present state at once, without waiting for the next event. Switching the mode
    // off leaves the bar as it last was.
    onFits();
}

void SpriteListboxLazy::onFits() { showBar(!scroller_->fContentFullyVisible()); }

bool SpriteListboxLazy::ensureVisible(const Lazyimg* lazyimg, bool fPageMode, double dudtTween) {
    if (dudtTween == 0) return lazyscroll_->ensureVisible(lazyimg, fPageMode);
    // Reads the flags from fields when it runs, since they are saved only after the call below has
    // accepted the movement.
    const Callback<void()> takePointer(this, [this] {
        setMouseEnabled(fMouseBefore_);
        setMouseChildren(fMouseChildrenBefore_);
    });
    if (lazyscroll_->ensureVisible(lazyimg, fPageMode, dudtTween, takePointer)) return true;
    // An earlier movement has ended by now.
    fMouseBefore_ = mouseEnabled();
    // Saving before that call could record the false values set for an earlier movement, and the
    // list would then stay without the pointer.
    fMouseChildrenBefore_ = mouseChildren();
    setMouseEnabled(false);
    setMouseChildren(false);
    return false;
}

// --- cells and selection ---

void SpriteListboxLazy::setListening(Lazyimg& lazyimg, bool fListen) {
    const Listener onClick(this, &SpriteListboxLazy::onCellClick);
    if (fListen && fSupportSelection_) lazyimg.addEventListener(Lazyimg::MOUSE_CLICK, onClick);
    if (!fListen) lazyimg.removeEventListener(Lazyimg::MOUSE_CLICK, onClick);
}

void SpriteListboxLazy::onCellClick(Event& event) { setLazyimgSelected(Ref<Lazyimg>(event.targetAs<Lazyimg>())); }

void SpriteListboxLazy::addRange(const Cells& rglazyimg) {
    for (const Ref<Lazyimg>& cell : rglazyimg) setListening(*cell, true);
    lazyscroll_->addRange(rglazyimg);
}

void SpriteListboxLazy::insert(const Ref<Lazyimg>& lazyimg, int index) {
    setListening(*lazyimg, true);
    lazyscroll_->insert(lazyimg, index);
}

void SpriteListboxLazy::remove(const Ref<Lazyimg>& lazyimg) {
    setListening(*lazyimg, false);
    lazyscroll_->remove(lazyimg);
}

void SpriteListboxLazy::removeAll() {
    // The cells are reached through lazyscroll_, so their listeners must go before it is emptied.
    for (const Ref<Lazyimg>& cell : rglazyimg()) setListening(*cell, false);
    lazyscroll_->removeAll();
}

// Finds the cell that stands for the same entry in another list. A cell with an empty id has no
// counterpart; among equal ids the first is taken.
static Ref<Lazyimg> twinOf(const Ref<Lazyimg>& cell, const SpriteListboxLazy::Cells& among) {
    if (!cell || cell->id.empty()) return nullptr;
    const auto twin = std::ranges::find_if(among, [&](const Ref<Lazyimg>& one) { return one->id == cell->id; });
    return twin == among.end() ? nullptr : *twin;
}

void SpriteListboxLazy::showAnew(const Cells& rglazyimg) {
    const Ref<Lazyimg> open = lazyimgSelected(), openAnew = twinOf(open, rglazyimg);
    std::vector<std::pair<Ref<Lazyimg>, int>> seen;  // and where they lie
    for (const Ref<Lazyimg>& cell : computeRgLazyimgVisible()) {
        // The open cell goes to the front and so is the first choice as anchor; the others follow
        // in the order they were returned. Places are noted before the old cells are removed.
        seen.insert(cell == open ? seen.begin() : seen.end(), {cell, cell->uMain});
    }
    int scrolled = duScroll();
    setFSupressContentUpdate(true);
    removeAll();
    if (openAnew) {
        openAnew->setFSelected(true);
        // Flag and height are set before addRange, so that the cells are laid out with the open
        // row at its full height. This bypasses setLazyimgSelected and its event.
        openAnew->setDyHeight(open->dyHeight());
    }
    addRange(rglazyimg);
    for (const auto& [cell, place] : seen) {
        const Ref<Lazyimg> now = scrolled > 0 || openAnew ? twinOf(cell, rglazyimg) : nullptr;
        if (!now) continue;
        // Follows the first anchor that still exists. Scrolled to 500 with a row at 520, two new
        // 40 high rows above put its twin at 600; scrolling to 580 keeps it 20 below the edge.
        // Without an anchor the old scroll value is used.
        scrolled += now->uMain - place;
        break;
    }
    // Set while updates are still held back, so that contents are fetched for the final place.
    setDuScroll(scrolled);
    setFSupressContentUpdate(false);
}

int SpriteListboxLazy::lazyimgSelectedIndex() const {
    auto found =
        std::find_if(rglazyimg().begin(), rglazyimg().end(), [](const auto& cell) { return cell->fSelected(); });
    return found == rglazyimg().end() ? -1 : int(found - rglazyimg().begin());
}

Ref<Lazyimg> SpriteListboxLazy::lazyimgSelected() const {
    int index = lazyimgSelectedIndex();
    return index < 0 ? nullptr : rglazyimg()[index];
}

void SpriteListboxLazy::setLazyimgSelected(const Ref<Lazyimg>& lazyimg) {
    Ref<Lazyimg> old = lazyimgSelected();
    if (old == lazyimg) return;
    // Holds back updates until both flags have changed, so that no state with the selection half
    // moved is shown.
    setFSupressContentUpdate(true);
    if (old) old->setFSelected(false);
    if (lazyimg) lazyimg->setFSelected(true);
    setFSupressContentUpdate(false);
    ensureVisible(lazyimg.get());
    // The new side is read back from the list, so a cell that is not in it is reported as none.
    dispatchEvent(EventLazyimgSelectionChanged(old, lazyimgSelected()));
}

void SpriteListboxLazy::moveSelected(int by) {
    int index = lazyimgSelectedIndex();
    if (index < 0) return;
    Ref<Lazyimg> cell = rglazyimg()[index];
    remove(cell);
    // After the removal, index + by is the final place: of four cells, the one at 1 moved by 1 is
    // inserted at 2, behind its former neighbour. The cell keeps its flag, so the selection
    // follows without an event.
    insert(cell, index + by);
    ensureVisible(cell.get());
}

void SpriteListboxLazy::dispose() {
    removeChildren();
    // From here on, methods that go through lazyscroll_ must not be called.
    lazyscroll_ = nullptr;
    lazycon_ = nullptr;
}

}  // namespace zantalia
