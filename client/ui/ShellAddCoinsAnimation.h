#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Coins that fly from where they were earned to the purse. It runs by itself from its making to the last landing.
class ShellAddCoinsAnimation : public runtime::Shared {
public:
    enum Path { kPathLinear, kPathSine, kPathSineRandom };

    static Ref<ShellAddCoinsAnimation> start(
        runtime::Point ptStart, int coins, double durationMillis, Path path = kPathLinear, double pctSpeedBoost = 1,
        double dtickPerCoin = 120, double pctAmplitude = 1, double dyPathBend = 0,
        std::optional<runtime::Point> ptEndOverride = std::nullopt);
    void stop();  // the coins in flight land

    static void setTarget(runtime::DisplayObject* target);  // where the purse is

    ShellAddCoinsAnimation(runtime::Point ptStart, int coins, double durationMillis, Path path, double pctSpeedBoost,
                           double dtickPerCoin, double pctAmplitude, double dyPathBend,
                           std::optional<runtime::Point> ptEndOverride);

private:
    struct CoinParticle {
        Ref<runtime::DisplayObject> picture;
        runtime::Point size;
        double start, flight, amplitude, phase;
    };
    void tick();
    void startCoin(double now);
    bool update(CoinParticle& coin, double now) const;

    Ref<ShellAddCoinsAnimation> self_;  // while it runs
    Ref<runtime::Sprite> holder_;
    runtime::Point way_;
    std::vector<CoinParticle> coins_;
    int left_;
    Path path_;
    double speed_, gap_, amplitude_, bend_;
    double next_ = 0, end_;
};

}  // namespace zantalia
