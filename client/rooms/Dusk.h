#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// Lies over what the window shows beyond the room's ends. Nothing in it can be tapped but the way there.
class Dusk : public runtime::Sprite {
public:
    Dusk();
    void stay(const runtime::Rect& room);  // on the screen, where the room ends now

private:
    void fill();

    runtime::Rect room_, window_;  // on the stage
};

}  // namespace zantalia
