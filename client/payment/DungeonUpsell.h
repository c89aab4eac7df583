#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Who has no membership reads before a cellar's door what it is good for.
class DungeonUpsell : public DialogMessageBox {
public:
    explicit DungeonUpsell(bool fObsidian = false);
};

}  // namespace zantalia
