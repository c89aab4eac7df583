#pragma once
#include "client/payment/center/PaymentData.h"
#include "runtime/Clip.h"

namespace runtime {
class TextField;
}

namespace zantalia {

class FString;
class PaymentButton;
class PaymentCenterContext;

// Above the ways to pay: the price.
class PaymentsContainerHeader : public runtime::Sprite {
public:
    explicit PaymentsContainerHeader(PaymentCenterContext& context);
    void setCart(const std::string& price);  // an empty one clears it

private:
    void setText(const char* field, const std::string& text);

    Ref<runtime::Container> art_;
};

// One way to pay. Raises ProductEvent::PURCHASE with its "id"; with a stored card also "isQuickBuy" and "cvv".
class PaymentOption : public runtime::Sprite {
public:
    // What stands in the field before anybody has typed a security code.
    static constexpr char DEFAULT_CVV_CODE[] = "888", FRAME_LABEL_TOKEN[] = "payment_";

    PaymentOption(const PaymentData& data, PaymentCenterContext& context);
    int id() const { return id_; }
    void setPrice(const std::string& price);

private:
    void showIcon();
    void showQuickBuy(const PaymentData& data);
    void setText(const char* field, const std::string& text);
    void onCvvFocus(bool fFocused);
    void buy();
    void buyWithStoredCard();

    int id_;
    Ref<runtime::Clip> art_;
    Ref<PaymentButton> button_;
    runtime::TextField* cvv_ = nullptr;
};

// The ways in which the chosen product can be paid.
class PaymentsContainer : public runtime::Sprite {
public:
    static constexpr int OPTION_MARGIN = 10;

    explicit PaymentsContainer(PaymentCenterContext& context);
    void setPaymentOptions(const std::vector<PaymentData>& options);

private:
    PaymentCenterContext& context_;
    Ref<runtime::Sprite> rows_;
};

}  // namespace zantalia
