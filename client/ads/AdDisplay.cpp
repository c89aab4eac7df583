#include "client/ads/AdDisplay.h"

#include "client/core/helpers/Delayer.h"
#include "client/ui/ZantaliaLoader2.h"

namespace zantalia {

static constexpr double kBarY = 560;

// Nobody sells anything here yet: the way is free on the next frame.
void AdDisplay::startAd(int) {
    fFinished_ = false;
    Delayer::nextFrame({this, &AdDisplay::onNoAd});
}

void AdDisplay::onNoAd() {
    if (std::exchange(fFinished_, true)) return;
    dispatchEvent(runtime::Event("complete"));
}

void AdDisplay::removeAd() {
    fFinished_ = true;
}

void AdDisplay::addProgressBar(const Ref<ZantaliaLoader2>& bar) {
    bar_ = bar;
    bar->setPosition(0, kBarY);
    addChild(bar);
}

void AdDisplay::removeProgressBar() {
    if (bar_ && bar_->parent() == this) removeChild(bar_);
    bar_ = nullptr;
}

}  // namespace zantalia
