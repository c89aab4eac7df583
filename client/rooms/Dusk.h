#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

// Lies over the room where that goes on beside the stage. Nothing in it can be tapped but the way there.
class Dusk : public runtime::Sprite {
public:
    Dusk();
    void stay();  // on the screen, after the room has moved

private:
    void fill();
};

}  // namespace zantalia
