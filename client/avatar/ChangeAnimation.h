#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// A cloud that hides a figure while its clothes change. It takes itself away.
class ChangeAnimation : public runtime::Sprite {
public:
    static constexpr double kDuration = 600;  // milliseconds

    // As large as the figure, whose feet are at (0, 0). Another clip than the cloud, and one that plays at the end.
    explicit ChangeAnimation(int height, const std::string& url = {}, const std::string& revealURL = {});

    // Calls back while nothing of the figure can be seen.
    void start(const Callback<void()>& onCovered);

private:
    void tick() override;
    void drawCloud(double part);

    double height_;
    double start_ = 0;
    bool fRunning_ = false;
    Callback<void()> onCovered_;
};

}  // namespace zantalia
