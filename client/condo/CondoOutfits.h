#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

class Condo;

// Beside the furniture in its drawer: how the room was furnished before, kept under a name.
class CondoOutfits : public runtime::Sprite {
public:
    CondoOutfits(Condo& condo, int width, int height);

private:
    void help();
};

}  // namespace zantalia
