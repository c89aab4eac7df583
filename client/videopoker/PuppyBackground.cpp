#include "client/videopoker/PuppyBackground.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/ui/FilterHelper.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;

static constexpr double kSkyWidth = VideoPokerAssets::kWidth, kCloudWidth = 120, kCloudHeight = 50;

static double upTo(double most) {
    return most * std::rand() / RAND_MAX;
}

PuppyBackground::PuppyBackground() : m_sky(make<runtime::Sprite>()) {
    constexpr int kKinds = 3, kAtFirst = 3, kBlur = 16;
    const auto street = addChild(ArtLibrary::create("MC_Videopoker_BG"));
    dynamic_cast<runtime::Container&>(*street).addChildAt(m_sky, 1);
    setTouchable(false);
    for (int i = 0; i < 2 * kKinds; ++i) {
        const auto picture = ArtLibrary::create("MC_Cloud" + std::to_string(i % kKinds + 1));
        FilterHelper::setFiltersFor(picture, {runtime::Filter::blur(kBlur, kBlur)});
        m_clouds.push_back({.picture = picture});
        if (i < kAtFirst) start(m_clouds.back(), upTo(kSkyWidth));
    }
    m_next = Clock::now() + upTo(5000);
    EnterFrameHelper::addListener({this, &PuppyBackground::drift});
}

void PuppyBackground::start(Cloud& cloud, double x) {
    const double scale = 0.7 + upTo(0.4);
    cloud.picture->setScale(scale);
    cloud.picture->setAlpha(0.3 + upTo(0.3));
    cloud.picture->setPosition(x - kCloudWidth * scale, upTo(50) - kCloudHeight * scale / 2);
    cloud.x = cloud.picture->x();
    cloud.speed = 0.02 + upTo(0.01);
    cloud.since = Clock::now();
    m_sky->addChild(cloud.picture);
}

void PuppyBackground::drift() {
    const double now = Clock::now();
    bool fDue = now >= m_next;
    if (fDue) m_next = now + upTo(6000);
    for (Cloud& cloud : m_clouds) {
        if (cloud.picture->parent()) {
            cloud.picture->setX(cloud.x + cloud.speed * (now - cloud.since));
            if (cloud.picture->x() > kSkyWidth) cloud.picture->removeFromParent();
        } else if (std::exchange(fDue, false)) {
            start(cloud, 0);
        }
    }
}

}  // namespace zantalia
