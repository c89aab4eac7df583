#pragma once
#include "client/core/tweening/TweenHelper.h"
#include "runtime/Clip.h"

namespace zantalia {

// In a tournament: how many spins the credits suffice for, when they go to their end.
class SpriteTournamentsEnding : public runtime::Sprite {
public:
    SpriteTournamentsEnding();
    void animateIn(int spins);  // and out again
    void stopAnimation();

private:
    Ref<runtime::Clip> clip_;
    Ref<TweenHelper> fade_;
};

}  // namespace zantalia
