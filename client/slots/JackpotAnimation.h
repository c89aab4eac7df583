#pragma once
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

// Rays and confetti over a machine that has paid a lot.
class JackpotAnimation : public runtime::Sprite {
public:
    JackpotAnimation();
    void play();
    void stop();
    void gotoLastFrameAndStop();  // for the picture

private:
    Ref<runtime::Clip> animation_, overlay_;
};

}  // namespace zantalia
