#pragma once
#include "client/ads/incentives/BannerData.h"
#include "client/ads/incentives/Incentive.h"
#include "client/boot/Component.h"
#include "client/shellui/IIncentiveBanners.h"
#include "runtime/Sprite.h"

namespace zantalia {

class IncentiveView;
struct LoadedFile;

// Shows the banner that the server finds due, reports what the player does with it and takes him there; shows the
// reward when he has done it. Its parameters are shared with the bottom bar, which keeps "stCurrentPlace" up to date.
class IncentiveBanners : public runtime::Sprite, public IComponentParams, public IIncentiveBanners {
public:
    IncentiveBanners();
    ~IncentiveBanners() override;
    bool initComponent(const Ref<NamedValues>& params) override;

    void showIncentiveBanner() override;
    void showIncentiveReward(int actionId, int coinAward) override;
    void onRewardSeen() override;
    void hideIncentiveBanner() override { close(); }
    void hideSaveBanner() override;
    void hideCharmPartyBanner() override;

    // The banners' views call these.
    void close();
    const ActionData* getActionData(int actionId, bool fGiveWarning = true) const;
    const BannerData* getBannerData(const std::string& bannerId) const;
    void bannerAccepted(int actionId, const std::string& sysLink = {});
    void bannerDeclined();
    bool fLocalTest() const { return fLocalTest_; }
    const BannerData* bannerData() const { return description_; }
    const std::string& stFrameSuffix() const { return suffix_; }
    std::int64_t expireDate() const { return expireDate_; }
    int defaultActionId() const { return defaultActionId_; }
    double deltaTime() const { return deltaTime_; }

private:
    bool isBarred() const;
    void onFile(const LoadedFile& file);
    void onReply(SretvalIncentiveBanners* reply);
    void display(const Incentive& due);
    void show(const Ref<IncentiveView>& view);
    void carryOut(int actionId, const std::string& link);
    void askAgain();
    void runAlone();

    Ref<NamedValues> params_;
    std::string suffix_;
    std::vector<BannerData> banners_;
    std::optional<Incentive> due_;
    std::vector<ActionData> actions_;  // of what is due
    ActionData reward_;                // the last one
    const BannerData* description_ = nullptr;
    Ref<IncentiveView> view_;
    std::int64_t expireDate_ = 0;
    int defaultActionId_ = IncentiveAction::ACTION_ID_INVALID;
    double deltaTime_ = 0;
    bool fLocalTest_ = false;
    bool fPassedOver_ = false;  // what was due last, as it isn't sold here
};

}  // namespace zantalia
