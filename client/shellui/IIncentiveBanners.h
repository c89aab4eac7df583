#pragma once

namespace zantalia {

// The module "incentivebanners", as the bottom bar knows it: small offers of coins for something that the player does.
class IIncentiveBanners {
public:
    virtual ~IIncentiveBanners() = default;

    // Asks the server which one is due, and shows it.
    virtual void showIncentiveBanner() = 0;
    virtual void showIncentiveReward(int actionId, int coinAward) = 0;
    virtual void onRewardSeen() = 0;  // nothing lies over it any more
    virtual void hideIncentiveBanner() = 0;
    virtual void hideSaveBanner() = 0;  // the character is saved
    virtual void hideCharmPartyBanner() = 0;
};

}  // namespace zantalia
