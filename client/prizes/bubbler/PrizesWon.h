#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tweening/ValueTween.h"
#include "client/prizes/bubbler/BubblerPrizes.h"

namespace zantalia::bubbler {

class PrizeBubblerMessageHandler;

// The tray below the bubbles: coins add up, things lie side by side and can be sold again with a tap. It forgets what
// lies where there is no more room.
class PrizesWon : public runtime::Sprite {
public:
    static constexpr int kPrizeSpacing = 44, kPrizeLeft = 70;

    PrizesWon(int width, int height, Ref<PrizeBubblerMessageHandler> handler);

    void addPrize(const Ref<PrizeItem>& item);
    void removePrize(const Ref<PrizeItem>& item);
    void removeAllPrizes();  // coins stay
    void removePrizeAtPosition(double x);
    runtime::Point getNextPosition();
    runtime::Point getCoinPosition() const { return {26, height_ / 2.0 - 8}; }
    void addCoins(int amount);
    int getCoinTotal() const { return coinTotal_; }
    const std::vector<Ref<PrizeItem>>& getPrizes() const { return prizes_; }

    void onTweenUpdate(double scale);
    void onTweenEnd(double scale);

private:
    void onLanded(PrizeItem& item);
    void onCoinsLanded(PrizeItem& item);
    void askToSell(PrizeItem& item);
    void sell();

    int width_, height_, coinTotal_ = 0;
    runtime::Point next_;
    std::vector<Ref<PrizeItem>> prizes_;
    Ref<LocaleTextField> coins_;
    Ref<PrizeImage> coinImage_;
    Ref<ValueTween> pulse_;
    Ref<PrizeItem> toSell_;
    Ref<PrizeBubblerMessageHandler> handler_;
};

}  // namespace zantalia::bubbler
