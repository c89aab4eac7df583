#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class Condo;
class SpriteOutfitSlots;

// Beside the furniture in its drawer: how the room was furnished before, kept under a name.
class CondoOutfits : public runtime::Sprite {
public:
    CondoOutfits(Condo& condo, int width, int height);
    void dispose() override { destroy(); }
    void destroy();

private:
    void help();

    runtime::Ref<SpriteOutfitSlots> slots_;
};

}  // namespace zantalia
