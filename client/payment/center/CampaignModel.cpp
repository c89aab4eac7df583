#include "client/payment/center/CampaignModel.h"

#include "client/model/CacheSystemInfo.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/center/PaymentCenterContext.h"
#include "client/protocol/JspPosts.h"

namespace zantalia {

using namespace runtime;

void CampaignModel::updateCampaignData() {
    const ProductCampaignData* campaign = PaymentHelper::productCampaignData();
    campaign_ = campaign ? std::optional(*campaign) : std::nullopt;
    offers_.clear();
    countdown_ = nullptr;
    if (!campaign || context_.payments->giftPaymentUserId > 0) return;
    if (seen_.insert(campaign->id).second) JspPosts::markGemCampaignSeen(std::to_string(campaign->id));
    for (const Json& entry : campaign->gemOffers) {
        offers_[int(entry["product_id"].integer())] = ProductOfferData::parse(entry);
    }
    if (campaign->endTime.empty()) return;
    countdown_ = make<Timer>(1000, 0, Listener(this, &CampaignModel::onTick));
    countdown_->start();
}

void CampaignModel::onTick() {
    const std::optional<TimeLeft> left = timeLeft();
    if (!left) return;
    context_.raise(ProductCampaignEvent::TIME_UPDATED, {{"timeData", make<TimeData>(*left)}});
}

// By the server's clock, as the campaign's end.
std::optional<TimeLeft> CampaignModel::timeLeft() {
    const auto end = campaign_ ? DateUtils::getDateFromStringFormat(campaign_->endTime) : std::nullopt;
    if (!end) return {};
    const std::int64_t left = *end - CacheSystemInfo::now();
    if (left >= 1000) return DateUtils::getDaysHoursMinutesSecondsFromMilliseconds(left);
    if (countdown_) countdown_->stop();
    context_.raise(ProductCampaignEvent::EXPIRED);
    return {};
}

std::optional<CampaignModel::Offer> CampaignModel::getOfferForProductId(int productId) {
    auto offer = offers_.find(productId);
    if (offer == offers_.end()) offer = offers_.find(ALL_PRODUCT_IDS);
    if (offer == offers_.end()) return {};
    const ProductOfferData data = offer->second;
    const std::optional<TimeLeft> left = timeLeft();
    if (!left && !campaign_->endTime.empty()) return {};  // it is over
    return Offer{*campaign_, data, left};
}

}  // namespace zantalia
