#pragma once
#include "client/boot/Component.h"
#include "client/core/time/Delayer.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/center/ProductTabEnum.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class PaymentCenterContext;
class PaymentCenterMediator;
class PaymentCenterPopup;

// The module "paymentcenter": sells gems and memberships. Each showing loads the products anew.
class PaymentCenter : public runtime::Sprite, public IComponentParams, public IPaymentModule {
public:
    PaymentCenter();
    ~PaymentCenter() override;

    bool initComponent(const Ref<NamedValues>& params) override;
    void setTab(const std::string& value) override;
    const ProductTabEnum* initTab() const { return initTab_; }  // none: whatever was open
    void clearInitTab() { initTab_ = nullptr; }

    void initializeView();
    void showLoading();
    void hideLoading();

private:
    const Ref<PaymentCenterContext> context_;
    Ref<PaymentCenterMediator> mediator_;
    Ref<PaymentCenterPopup> popup_;
    const ProductTabEnum* initTab_ = nullptr;
    Ref<DialogBase2> loading_;
};

}  // namespace zantalia
