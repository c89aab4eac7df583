#pragma once
#include "client/ui/NumberLocked.h"

namespace zantalia {

// The player's own coins and gems as they are shown.
class MoneyMeUI {
public:
    static void init();  // both 0
    // What the player's record says, but for what a lock holds back.
    static void showBalance();
    static NumberLocked& coin();
    static NumberLocked& gem();
};

}  // namespace zantalia
