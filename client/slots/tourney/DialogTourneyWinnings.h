#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// The player's tournaments, the latest first, and what they brought.
class DialogTourneyWinnings : public DialogBase2 {
public:
    DialogTourneyWinnings();
};

}  // namespace zantalia
