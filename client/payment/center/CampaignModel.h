#pragma once
#include <map>
#include <optional>
#include <set>

#include "client/payment/DateUtils.h"
#include "client/payment/ProductCampaignData.h"
#include "client/payment/ProductOfferData.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Ref;

class PaymentCenterContext;

// The time that is left, as events carry it.
struct TimeData : runtime::Shared {
    explicit TimeData(const TimeLeft& left) : left(left) {}
    const TimeLeft left;
};

// The gems' bonus: what each pack comes with, and a countdown once a second.
class CampaignModel : public runtime::Shared {
public:
    static constexpr int ALL_PRODUCT_IDS = -1;
    struct Offer {
        ProductCampaignData campaignData;
        ProductOfferData offerData;
        std::optional<TimeLeft> expireDate;
    };

    explicit CampaignModel(PaymentCenterContext& context) : context_(context) {}

    std::optional<Offer> getOfferForProductId(int productId);
    void updateCampaignData();

private:
    void onTick();
    std::optional<TimeLeft> timeLeft();

    PaymentCenterContext& context_;
    std::optional<ProductCampaignData> campaign_;
    std::map<int, ProductOfferData> offers_;
    std::set<int> seen_;  // campaigns that the server was told of
    Ref<runtime::Timer> countdown_;
};

}  // namespace zantalia
