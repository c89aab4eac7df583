#pragma once
#include "client/payment/center/PaymentData.h"
#include "runtime/Sprite.h"

namespace zantalia {

class LocaleTextField;
class PaymentCenterContext;
class PaymentsContainer;
class ProductTab;
class ProductsContainer;
class UIButton;

// The window: tabs, the strip of products, and how to pay for the chosen one. Raises "close", and
// ProductEvent::UNSELECTED when the player goes back to the products.
class PaymentCenterPopup : public runtime::Sprite {
public:
    explicit PaymentCenterPopup(PaymentCenterContext& context);
    ~PaymentCenterPopup() override;

    void init(bool fShowMembershipTab, bool fGift = false);
    void addProducts();  // anew
    bool hasTab(int id) const;
    void setInitTab(int id);
    void showPayments();
    void hidePayments();
    void setPayments(const std::vector<PaymentData>& payments);
    void resetProducts();
    void productSelected();

private:
    void build();
    void buildTabs(bool fMembership);
    void showNote();
    void showReceiver();
    void setShowBackButton(bool fShow);
    void onBack();
    runtime::Point place(const char* name) const;

    PaymentCenterContext& context_;
    Ref<runtime::Container> frame_;  // none before init()
    Ref<LocaleTextField> note_, receiver_;
    std::vector<Ref<ProductTab>> tabs_;
    Ref<ProductsContainer> products_;
    Ref<PaymentsContainer> payments_;  // none where the device's store takes the money
    Ref<UIButton> back_;
};

}  // namespace zantalia
