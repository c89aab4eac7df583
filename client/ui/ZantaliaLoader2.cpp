#include "client/ui/ZantaliaLoader2.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/EnterFrameHelper.h"

namespace zantalia {

using namespace runtime;

constexpr double kFullBar = 292, kEmptyBar = 16;

ZantaliaLoader2::ZantaliaLoader2() {
    auto art = ArtLibrary::create<Container>("ZantaliaLoader2");
    addChild(art);
    fill_ = Ref<Sprite>(dynamic_cast<Sprite*>(art->childByName("fill")));
    show(0);
}

void ZantaliaLoader2::show(double level) {
    shown_ = level;
    fill_->setVisible(level > 0);
    fill_->setWidth(kEmptyBar + (kFullBar - kEmptyBar) * level);
}

void ZantaliaLoader2::setLevel(double level, bool fAnimate) {
    target_ = std::clamp(level, 0.0, 1.0);
    if (!fAnimate) show(target_);
    EnterFrameHelper::addListener({this, &ZantaliaLoader2::move}, false);
}

void ZantaliaLoader2::reset() {
    setVisible(true);
    target_ = 0;
    fComplete_ = false;
    show(0);
}

// A third of the way each tick, and never less than a hundredth of the bar.
void ZantaliaLoader2::move() {
    double way = target_ - shown_, step = std::max(std::abs(way) / 3, 0.01);
    show(std::abs(way) <= step ? target_ : shown_ + std::copysign(step, way));
    if (shown_ != target_) return;
    EnterFrameHelper::removeListener({this, &ZantaliaLoader2::move}, false);
    if (shown_ < 1 || std::exchange(fComplete_, true)) return;
    dispatchEvent(Event("complete"));
}

}  // namespace zantalia
