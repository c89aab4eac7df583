#pragma once
#include "client/ui/NpcDialogBig.h"

namespace zantalia {

class Hatchling;

// The garden's guide has never seen such a critter.
class DialogHatchedRare : public NpcDialogBig {
public:
    explicit DialogHatchedRare(const Ref<Hatchling>& critter);

private:
    void share();

    Ref<Hatchling> critter_;
};

}  // namespace zantalia
