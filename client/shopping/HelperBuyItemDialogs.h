#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// What one sees without enough money, with a way to more of it.
struct HelperBuyItemDialogs {
    static void showNeedGemsDialog(const FString& errorTitle, const FString& message);
    // In the sister world, who has run out for the first time gets some instead.
    static void showNeedCoinsDialog(const FString& message);
};

}  // namespace zantalia
