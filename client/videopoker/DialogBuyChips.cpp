#include "client/videopoker/DialogBuyChips.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/StringUtils.h"
#include "client/ui/Colors.h"

namespace zantalia {

using runtime::make;

static DialogBaseVideoPoker::Contents contentsOf(const FString& text, const std::vector<int>& amounts,
                                                 bool isBuyingWithCoins, double coins) {
    constexpr int kRoomForPrices = 24, kBetween = 10;
    if (!isBuyingWithCoins) return {text, kBetween, LS("vpoker.chips.free")};
    const int least = amounts.empty() ? INT32_MAX : std::ranges::min(amounts);
    if (coins >= least) return {text, kRoomForPrices};
    return {LS("vpoker.chips.poor", least), kRoomForPrices};
}

static DialogBaseVideoPoker::Buttons buttonsFor(const std::vector<int>& amounts, double coinsToSpend,
                                                const DialogBuyChips::Bought& bought) {
    DialogBaseVideoPoker::Buttons buttons;
    for (const int amount : amounts) {
        auto button = DialogBaseVideoPoker::buildButton(StringUtils::formatInteger(amount));
        button->listen("click", button, [bought, amount] { bought(amount); });
        button->setName("chips" + std::to_string(amount));
        button->setFEnabled(amount <= coinsToSpend);
        button->setAlpha(amount <= coinsToSpend ? 1 : 0.4);
        buttons.push_back(button);
    }
    return buttons;
}

DialogBuyChips::DialogBuyChips(const FString& text, const std::vector<int>& amounts, bool isBuyingWithCoins,
                               double coins, const Bought& onBuyChips)
    : DialogBaseVideoPoker(LS(isBuyingWithCoins ? "vpoker.chips.buy" : "vpoker.chips.get"),
                           contentsOf(text, amounts, isBuyingWithCoins, coins),
                           buttonsFor(amounts, isBuyingWithCoins ? coins : INT32_MAX, onBuyChips), 300) {
    const auto chips = addChild(ArtLibrary::create("MC_Icon_Chips"));
    chips->setScale(0.5);
    chips->setPosition(titleEnd() + 6, 9);
    if (!isBuyingWithCoins) return;
    for (const int amount : amounts)
        addPrice(dynamic_cast<SpriteButtonText&>(*childByName("chips" + std::to_string(amount))), amount);
}

void DialogBuyChips::addPrice(const SpriteButtonText& button, int amount) {
    constexpr double kIcon = 16, kGap = 3, kAbove = 22;
    const auto coin = addChild(ArtLibrary::create("Coin_Med"));
    coin->setScale(kIcon / coin->width());
    const auto price = addChild(make<LocaleTextField>());
    price->setDefaultTextFormat({.font = Klocalefont::NORMAL, .size = 13, .color = Colors::White});
    price->setAutoSize(runtime::TextField::AutoSize::Left);
    price->setText(StringUtils::formatInteger(amount));
    const double x = button.x() + (button.width() - kIcon - kGap - price->width()) / 2;
    coin->setPosition(x, button.y() - kAbove + 1);
    price->setPosition(x + kIcon + kGap, button.y() - kAbove);
}

}  // namespace zantalia
