#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// A coin, with its worth beside it, that sways upwards and fades.
class CoinParticle : public runtime::Sprite {
public:
    static constexpr double kDuration = 2500;

    CoinParticle(double x, double y, double scale, int amount);
    void update(double t);  // milliseconds since it began

private:
    runtime::Point start_;
    double rise_, drift_, angle_;
};

// Lets a coin rise from something.
class CoinAnimation : public runtime::Shared {
public:
    CoinAnimation(Ref<runtime::Container> parent, int amount);
    void start();

private:
    void onFrame();

    Ref<CoinParticle> coin_;
    Ref<runtime::Container> parent_;
    Ref<CoinAnimation> self_;  // until it has ended
    double began_ = 0;
};

}  // namespace zantalia
