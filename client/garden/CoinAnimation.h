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
    runtime::Point m_start;
    double m_rise, m_drift, m_angle;
};

// Lets a coin rise from something.
class CoinAnimation : public runtime::Shared {
public:
    CoinAnimation(Ref<runtime::Container> parent, int amount);
    void start();

private:
    void onFrame();

    Ref<CoinParticle> m_coin;
    Ref<runtime::Container> m_parent;
    Ref<CoinAnimation> m_self;  // until it has ended
    double m_began = 0;
};

}  // namespace zantalia
