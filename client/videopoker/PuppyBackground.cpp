#include "client/videopoker/PuppyBackground.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/ui/FilterHelper.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Chance;
using runtime::Clock;
using runtime::make;

static constexpr double kSkyWidth = VideoPokerAssets::kWidth, kCloudWidth = 120, kCloudHeight = 50;

PuppyBackground::PuppyBackground() : sky_(make<runtime::Sprite>()) {
    constexpr int kKinds = 3, kAtFirst = 3, kBlur = 16;
    const auto street = addChild(ArtLibrary::create("MC_Videopoker_BG"));
    dynamic_cast<runtime::Container&>(*street).addChildAt(sky_, 1);
    setTouchable(false);
    for (int i = 0; i < 2 * kKinds; ++i) {
        const auto picture = ArtLibrary::create("MC_Cloud" + std::to_string(i % kKinds + 1));
        FilterHelper::setFiltersFor(picture, {runtime::Filter::blur(kBlur, kBlur)});
        clouds_.push_back({.picture = picture});
        if (i < kAtFirst) start(clouds_.back(), Chance::between(0, kSkyWidth));
    }
    next_ = Clock::now() + Chance::between(0, 5000);
    EnterFrameHelper::addListener({this, &PuppyBackground::drift});
}

void PuppyBackground::start(Cloud& cloud, double x) {
    const double scale = Chance::between(0.7, 1.1);
    cloud.picture->setScale(scale);
    cloud.picture->setAlpha(Chance::between(0.3, 0.6));
    cloud.picture->setPosition(x - kCloudWidth * scale, Chance::between(0, 50) - kCloudHeight * scale / 2);
    cloud.x = cloud.picture->x();
    cloud.speed = Chance::between(0.02, 0.03);
    cloud.since = Clock::now();
    sky_->addChild(cloud.picture);
}

void PuppyBackground::drift() {
    const double now = Clock::now();
    bool fDue = now >= next_;
    if (fDue) next_ = now + Chance::between(0, 6000);
    for (Cloud& cloud : clouds_) {
        if (cloud.picture->parent()) {
            cloud.picture->setX(cloud.x + cloud.speed * (now - cloud.since));
            if (cloud.picture->x() > kSkyWidth) cloud.picture->removeFromParent();
        } else if (std::exchange(fDue, false)) {
            start(cloud, 0);
        }
    }
}

}  // namespace zantalia
