#pragma once
#include "client/core/localization/LString.h"

namespace zantalia {

// When a shop with days of its own opens: "Deep Finds opens in 2 days". Below `soon` minutes it says no number.
FString shopHours(const FString& shop, double minutes, double soon = 1);

}  // namespace zantalia
