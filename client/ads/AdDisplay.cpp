#include "client/ads/AdDisplay.h"

#include "client/ads/AdInterface.h"
#include "client/core/time/Delayer.h"
#include "client/ui/ZantaliaLoader2.h"

namespace zantalia {

static constexpr double kBarY = 560;

[[maybe_unused]] static const auto kEntered =
    LoadingAd::maker = [] { return Ref<LoadingAd>(runtime::make<AdDisplay>()); };

void AdDisplay::startAd(int kind) {
    fFinished_ = false;
    AdInterface& ads = AdInterface::getInstance();
    ads.startAd(*this, kind);
    if (ads.isFinished()) return Delayer::nextFrame({this, &AdDisplay::onAdFinished});
    ads.listen(AdInterface::AD_FINISHED, this, &AdDisplay::onAdFinished);
}

void AdDisplay::onAdFinished() {
    if (std::exchange(fFinished_, true)) return;
    dispatchEvent(runtime::Event("complete"));
}

void AdDisplay::removeAd() {
    fFinished_ = true;
    AdInterface::getInstance().hide();
}

bool AdDisplay::isShowingAd() const { return !fFinished_ && !AdInterface::getInstance().isZantaliaAd(); }

double AdDisplay::getPercentComplete() const {
    return fFinished_ ? 1 : AdInterface::getInstance().getPercentComplete();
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
