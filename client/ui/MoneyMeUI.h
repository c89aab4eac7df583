#pragma once
#include "client/core/tweening/NumberLocked.h"

namespace zantalia {

// The player's own coins and gems as they are shown.
class MoneyMeUI {
public:
    static void init();  // both 0
    static NumberLocked& coin();
    static NumberLocked& gem();
};

}  // namespace zantalia
