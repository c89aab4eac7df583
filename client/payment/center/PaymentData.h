#pragma once
#include "client/payment/QuickBuyInfo.h"

namespace zantalia {

// One way to pay, as the list shows it.
class PaymentData {
public:
    PaymentData(int id, std::string label) : id(id), label(std::move(label)) {}

    // With the stored card; none: without.
    void setQuickBuyInfo(const Ref<QuickBuyInfo>& info) {
        isQuickBuy_ = bool(info);
        if (!info) return;
        cardType_ = info->cardType;
        last4_ = info->last4Digits;
    }
    bool isQuickBuy() const { return isQuickBuy_; }
    const std::string& quickBuyCardType() const { return cardType_; }
    const std::string& quickBuyLast4() const { return last4_; }

    int id;
    std::string label;

private:
    bool isQuickBuy_ = false;
    std::string cardType_, last4_;
};

}  // namespace zantalia
