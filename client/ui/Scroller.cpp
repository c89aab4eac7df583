#include "client/ui/Scroller.h"

#include "client/ui/Drag.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"
#include "runtime/Stage.h"
#include "runtime/TextClient.h"

namespace zantalia {

using namespace runtime;

Scroller::Scroller(bool fVert, int duVisible, int duContent)
    : fVert_(fVert), fFits_(duContent <= duVisible), duVisible_(duVisible), duContent_(duContent) {}

void Scroller::moveTo(int duScroll) {
    if (duScroll == duScroll_) return;
    duScroll_ = duScroll;
    changed();
    dispatchEvent(Event(DUSCROLL));
}

void Scroller::setDuVisible(int duVisible) {
    duVisible_ = duVisible;
    sizesChanged();
}

void Scroller::setDuContent(int duContent) {
    duContent_ = duContent;
    sizesChanged();
}

void Scroller::sizesChanged() {
    changed();
    if (duScroll_ > duScrollMax()) moveTo(duScrollMax());
    if (fContentFullyVisible() == fFits_) return;
    fFits_ = !fFits_;
    dispatchEvent(Event(CONTENT_FULLY_VISIBLE));
}

// --- by hand ---

constexpr double kSlowDown = 4;                             // the speed's loss a second, as a power of e
constexpr double kRestingSpeed = 20, kReadableSpeed = 100;  // pixels a second

void ScrollerDob::addTouchArea(DisplayObject* dob) {
    // On its way down, too: what lies in a list may stop a press there.
    for (const bool fCapture : {true, false}) {
        dob->addEventListener("mouseDown", {this, &ScrollerDob::onPress}, fCapture);
    }
    dob->listen("pressMove", this, &ScrollerDob::onMove);
    for (const char* end : {"pressEnd", "pressLost"}) dob->listen(end, this, &ScrollerDob::onRelease);
    dob->listen("mouseWheel", this, &ScrollerDob::onWheel);
}

void ScrollerDob::setScrollbar(Ref<ScrollBar> scrollbar) {
    scrollbar_ = std::move(scrollbar);
    if (!scrollbar_) return;
    scrollbar_->listen("scroll", this, [this] { setDuScroll(int(scrollbar_->scrollPosition())); });
    changed();
}

void ScrollerDob::setScaleScrollbar(double scale) {
    if (scrollbar_) scrollbar_->setScale(fVert() ? scale : 1, fVert() ? 1 : scale);
}

void ScrollerDob::setDuScroll(int duScroll) {
    Steps::stop(this);
    Scroller::setDuScroll(duScroll);
}

void ScrollerDob::changed() {
    if (!scrollbar_) return;
    scrollbar_->setRange(0, duScrollMax());
    scrollbar_->setWindowLength(duVisible());
    scrollbar_->setScrollPosition(duScroll());
}

double ScrollerDob::pointerAlong() const { return fVert() ? area_->mouseY() : area_->mouseX(); }

void ScrollerDob::onPress(Event& event) {
    // Whoever stops a list that rolls by takes nothing from it.
    const bool fCatches = Steps::isRunning(this) && std::abs(speed_) > kReadableSpeed;
    Steps::stop(this);
    auto* text = dynamic_cast<TextClient*>(event.target());
    const bool fScrolls = duScrollMax() > 0 && !(text && text->takesFocus());
    area_ = Weak<DisplayObject>(fScrolls ? static_cast<DisplayObject*>(event.currentTarget()) : nullptr);
    fDragging_ = false;
    if (!area_) return;
    pressedAt_ = lastPlace_ = pointerAlong();
    scrollAtPress_ = duScroll();
    lastTime_ = Clock::now();
    speed_ = 0;
    if (fCatches && area_->stage()->takePress(*area_)) event.stopPropagation();
}

void ScrollerDob::onMove() {
    if (!area_) return;
    double place = pointerAlong(), now = Clock::now();
    const double scale = area_->matrixTo(nullptr).a;
    if (!fDragging_ && std::abs(place - pressedAt_) * scale < area_->stage()->tapReach()) return;
    fDragging_ = fDragging_ || area_->stage()->takePress(*area_);
    if (!fDragging_) return;
    if (double passed = now - lastTime_; passed > 0) {
        speed_ = 0.4 * speed_ + 0.6 * (lastPlace_ - place) * 1000 / passed;
        lastPlace_ = place;
        lastTime_ = now;
    }
    Scroller::setDuScroll(int(std::lround(scrollAtPress_ + pressedAt_ - place)));
}

void ScrollerDob::onRelease() {
    area_ = nullptr;
    constexpr double rest = 100;  // ms without a move: the finger had stopped
    if (!std::exchange(fDragging_, false) || Clock::now() - lastTime_ > rest || std::abs(speed_) < kRestingSpeed)
        return;
    flying_ = duScroll();
    lastTime_ = Clock::now();
    Steps::start(this);
}

bool ScrollerDob::step(double now) {
    double passed = (now - lastTime_) / 1000;
    lastTime_ = now;
    flying_ += speed_ * passed;
    speed_ *= std::exp(-kSlowDown * passed);
    Scroller::setDuScroll(int(std::lround(flying_)));
    return std::abs(speed_) > kRestingSpeed && flying_ > 0 && flying_ < duScrollMax();
}

void ScrollerDob::onWheel(Event& event) {
    if (duScrollMax() == 0) return;
    event.stopPropagation();
    int step = scrollbar_ ? scrollbar_->wheelStep() : 40;
    setDuScroll(duScroll() - int(std::lround(static_cast<MouseEvent&>(event).delta() * step)));
}

}  // namespace zantalia
