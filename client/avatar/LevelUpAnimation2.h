#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Stars and the new level over somebody who rose to it. His feet are at (0, 0). Raises "complete" and takes itself
// away.
class LevelUpAnimation2 : public runtime::Sprite {
public:
    static constexpr double kDuration = 2400;  // milliseconds

    explicit LevelUpAnimation2(int level);

private:
    void tick() override;

    double start_;
    Ref<DisplayObject> sign_;
};

}  // namespace zantalia
