#include "client/ui/Lazyscroll.h"

namespace zantalia {

using namespace runtime;

constexpr int kHiddenImages = 50;

// --- the container ---

LazyconDobc::LazyconDobc(Ref<Container> dobc, int width, int height)
    : dobc_(std::move(dobc)), dxWidth_(width), dyHeight_(height) {
    dobc_->setScrollRect(Rect{0, 0, double(width), double(height)});
}

void LazyconDobc::resize(int width, int height) {
    if (width == dxWidth_ && height == dyHeight_) return;
    dxWidth_ = width;
    dyHeight_ = height;
    dobc_->setScrollRect(Rect{0, 0, double(width), double(height)});
    if (lazyscroll_) lazyscroll_->onLazyconResize();
}

void LazyconDobc::showItem(Lazyimg& lazyimg, int xLazyimg, int yLazyimg, int dxScroll, int dyScroll) {
    const Ref<DisplayObject>& dob = dynamic_cast<LazyimgDob&>(lazyimg).ensureDob();
    dob->setPosition(xLazyimg - dxScroll, yLazyimg - dyScroll);
    dobc_->addChild(dob);
}

void LazyconDobc::removeItem(Lazyimg& lazyimg) {
    const Ref<DisplayObject>& dob = dynamic_cast<LazyimgDob&>(lazyimg).dob();
    if (dob && dob->parent() == dobc_.get()) dobc_->removeChild(dob);
}

// --- the list ---

Lazyscroll::Lazyscroll(Ref<LazyconDobc> lazycon, Ref<ScrollerDob> scroller, bool fVert, int cimageToStore,
                       int crocoGrid, int duGridSpacing)
    : lazycon_(std::move(lazycon)),
      scroller_(std::move(scroller)),
      fVert_(fVert),
      imagesToStore_(cimageToStore < 0 ? kHiddenImages : cimageToStore),
      perRow_(std::max(crocoGrid, 1)),
      spacing_(duGridSpacing) {
    lazycon_->setLazyscroll(this);
    scroller_->listen(Scroller::DUSCROLL, this, &Lazyscroll::update);
}

void Lazyscroll::watch(Lazyimg& lazyimg, bool fWatch) {
    const Listener onSize(this, &Lazyscroll::onSizeChange), onImage(this, &Lazyscroll::onRefresh);
    if (fWatch) {
        lazyimg.addEventListener(Lazyimg::SIZE_CHANGE, onSize);
        lazyimg.addEventListener(Lazyimg::REFRESH_IMAGE, onImage);
    } else {
        lazyimg.removeEventListener(Lazyimg::SIZE_CHANGE, onSize);
        lazyimg.removeEventListener(Lazyimg::REFRESH_IMAGE, onImage);
    }
}

void Lazyscroll::addRange(const Cells& rglazyimg) {
    for (const Ref<Lazyimg>& cell : rglazyimg) {
        cells_.push_back(cell);
        watch(*cell, true);
    }
    contentChanged();
}

void Lazyscroll::insert(const Ref<Lazyimg>& lazyimg, int index) {
    cells_.insert(cells_.begin() + std::clamp(index, 0, int(cells_.size())), lazyimg);
    watch(*lazyimg, true);
    contentChanged();
}

void Lazyscroll::remove(const Ref<Lazyimg>& lazyimg) {
    Ref<Lazyimg> cell = lazyimg;
    if (std::erase(cells_, cell) == 0) return;
    watch(*cell, false);
    hide(cell);
    contentChanged();
}

void Lazyscroll::removeAll() {
    if (cells_.empty()) return;
    for (const Ref<Lazyimg>& cell : std::exchange(cells_, {})) {
        watch(*cell, false);
        hide(cell);
        cell->clearImage();
    }
    hidden_.clear();
    contentChanged();
}

void Lazyscroll::onSizeChange() { contentChanged(); }

void Lazyscroll::onRefresh(Event& event) { refresh(static_cast<Lazyimg&>(*event.target())); }

void Lazyscroll::refresh(Lazyimg& lazyimg) {
    if (!lazyimg.fHasImage()) return;
    bool fShown = std::find(shown_.begin(), shown_.end(), &lazyimg) != shown_.end();
    if (fShown) lazycon_->removeItem(lazyimg);
    lazyimg.clearImage();
    if (!fShown) return;
    whole([&] { show(lazyimg); });
}

void Lazyscroll::contentChanged() {
    layout();
    update();
    dispatchEvent(Event(CONTENT_CHANGED));
}

// Each row is as long as its longest cell.
void Lazyscroll::layout() {
    int main = 0;
    for (std::size_t i = 0; i < cells_.size(); i += perRow_) {
        int minor = 0, longest = 0;
        for (std::size_t k = i; k < std::min(i + perRow_, cells_.size()); ++k) {
            Lazyimg& cell = *cells_[k];
            cell.uMain = main;
            cell.uMinor = minor;
            minor += cell.du(!fVert_) + spacing_;
            longest = std::max(longest, cell.du(fVert_));
        }
        main += longest;
    }
    scroller_->setDuContent(main);
}

// --- what shows ---

void Lazyscroll::setDuExtraContentFetch(int du) {
    extra_ = du;
    update();
}

void Lazyscroll::setFSupressContentUpdate(bool fSupress) {
    fSupressed_ = fSupress;
    if (!fSupress && std::exchange(fDirty_, false)) update();
}

// A cell may find out its size while its image is made: the others move when that is done.
void Lazyscroll::whole(const std::function<void()>& work) {
    struct Busy {
        bool& flag;
        ~Busy() { flag = false; }
    };
    {
        Busy busy{fBusy_ = true};
        work();
    }
    if (!fSupressed_ && std::exchange(fDirty_, false)) update();
}

void Lazyscroll::update() {
    if (fSupressed_ || fBusy_) {
        fDirty_ = true;
        return;
    }
    whole([this] { showVisible(); });
}

void Lazyscroll::showVisible() {
    int extra = extra_ < 0 ? duVisible() / 2 : extra_;
    int begin = scroller_->duScroll() - extra, end = scroller_->duScroll() + duVisible() + extra;
    // No cell reaches further than its row, and rows follow one another.
    auto first = std::partition_point(cells_.begin(), cells_.end(), [&](const Ref<Lazyimg>& cell) {
        return cell->uMain + cell->du(fVert_) <= begin && cell->uMain < begin;
    });
    if (first != cells_.begin()) first -= std::min<std::ptrdiff_t>(first - cells_.begin(), perRow_ - 1);
    Cells now;
    for (auto cell = first; cell != cells_.end() && (*cell)->uMain < end; ++cell) {
        if ((*cell)->uMain + (*cell)->du(fVert_) > begin) now.push_back(*cell);
    }
    for (const Ref<Lazyimg>& cell : Cells(shown_)) {
        if (std::find(now.begin(), now.end(), cell) == now.end()) hide(cell);
    }
    shown_ = now;
    for (const Ref<Lazyimg>& cell : now) show(*cell);
    dropOldImages();
}

void Lazyscroll::show(Lazyimg& cell) {
    std::erase(hidden_, &cell);
    int scroll = scroller_->duScroll();
    cell.setFVisible(true);
    fVert_ ? lazycon_->showItem(cell, cell.uMinor, cell.uMain, 0, scroll)
           : lazycon_->showItem(cell, cell.uMain, cell.uMinor, scroll, 0);
}

void Lazyscroll::hide(const Ref<Lazyimg>& cell) {
    if (std::erase(shown_, cell) == 0) return;
    lazycon_->removeItem(*cell);
    cell->setFVisible(false);
    hidden_.push_back(cell);
}

void Lazyscroll::dropOldImages() {
    while (int(hidden_.size()) > imagesToStore_) {
        Ref<Lazyimg> oldest = hidden_.front();
        hidden_.erase(hidden_.begin());
        oldest->clearImage();
    }
}

Lazyscroll::Cells Lazyscroll::computeRgLazyimgVisible() const {
    Cells visible;
    int begin = scroller_->duScroll(), end = begin + duVisible();
    for (const Ref<Lazyimg>& cell : shown_) {
        if (cell->uMain < end && cell->uMain + cell->du(fVert_) > begin) visible.push_back(cell);
    }
    return visible;
}

int Lazyscroll::computeDuScrollForVisible(const Lazyimg& lazyimg, int duFromEdge, bool fConstrain) const {
    int length = lazyimg.du(fVert_), fromStart = lazyimg.uMain - duFromEdge;
    int fromEnd = lazyimg.uMain + length + duFromEdge - duVisible(), scroll = scroller_->duScroll();
    int place = std::abs(fromStart - scroll) <= std::abs(fromEnd - scroll) ? fromStart : fromEnd;
    return fConstrain ? std::clamp(place, 0, scroller_->duScrollMax()) : place;
}

// Whoever waits for the end of a movement is told when another one takes its place.
void Lazyscroll::stopMovement() {
    if (movement_) movement_->stop();
    movement_ = nullptr;
    std::exchange(movementDone_, nullptr)();
}

bool Lazyscroll::ensureVisible(const Lazyimg* lazyimg, bool fPageMode, double dudtTween, Callback<void()> onDone) {
    if (!lazyimg) return true;
    int from = scroller_->duScroll(), to = from;
    if (fPageMode) {
        to = std::clamp(lazyimg->uMain, 0, scroller_->duScrollMax());
    } else if (lazyimg->uMain < from || lazyimg->uMain + lazyimg->du(fVert_) > from + duVisible()) {
        to = computeDuScrollForVisible(*lazyimg, 0);
    }
    stopMovement();
    if (to == from) return true;
    if (dudtTween == 0) {
        scroller_->setDuScroll(to);
        return true;
    }
    Callback<void(double)> move(this, [this](double place) { scroller_->setDuScroll(int(std::lround(place))); });
    Callback<void(double)> end(this, [this](double place) {
        scroller_->setDuScroll(int(place));
        movement_ = nullptr;
        std::exchange(movementDone_, nullptr)();
    });
    movementDone_ = std::move(onDone);
    movement_ = make<ValueTween>(move, end, from, to, std::abs(to - from) * 1000 / std::abs(dudtTween));
    return false;
}

}  // namespace zantalia
