#pragma once
#include "client/videopoker/DialogBaseVideoPoker.h"

namespace zantalia {

// Chips for a machine that takes them: one for a coin, or for nothing.
class DialogBuyChips : public DialogBaseVideoPoker {
public:
    using Bought = runtime::Callback<void(int amount)>;
    DialogBuyChips(const FString& text, const std::vector<int>& amounts, bool isBuyingWithCoins, double coins,
                   const Bought& onBuyChips);

private:
    void addPrice(const SpriteButtonText& button, int amount);
};

}  // namespace zantalia
