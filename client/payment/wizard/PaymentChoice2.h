#pragma once
#include "client/boot/Component.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/Prod.h"
#include "runtime/HttpRequest.h"
#include "runtime/Timer.h"
#include "runtime/Xml.h"

namespace zantalia {

class HelperProductCheckout;
class SpriteModal;
class SpritePanel;
class SpritePanelCheckout;
class SpritePanelKpayid;
class SpritePanelKprod;
class SpritePanelProd;

// The steps of the wizard, side by side.
class SpriteTreeWizard : public runtime::Sprite {
public:
    explicit SpriteTreeWizard(const std::vector<Ref<SpritePanel>>& panels);
    // The first step without a choice is the present one; those behind it wait.
    void updateActivePanel();

private:
    const std::vector<Ref<SpritePanel>> panels_;
};

// The module "paymentchoice2", the older way to buy: what, how much, how to pay, and the checkout, in four steps.
class PaymentChoice2 : public runtime::Sprite, public IComponentParams, public IPaymentModule {
public:
    PaymentChoice2();
    ~PaymentChoice2() override;

    bool initComponent(const Ref<NamedValues>& params) override;
    void setTab(const std::string& name) override;

private:
    void load();
    void showWait();
    void leave();
    void requestProducts(runtime::FormVariables more);
    void onProducts(const runtime::Xml& reply);
    void onNoAnswer();
    void readWays();
    void build();

    void onKprod();
    void onProd();
    void onKpayid();
    bool fComplete() const;  // and says what is missing
    void checkout(bool fStoredCard);

    int useridGiftPayment_ = 0;  // 0: for the player himself
    std::string nameGiftPayment_;
    bool ignoreCountryOverride_ = false;
    int kprodInitial_ = -1;
    std::string note_;
    std::vector<Ref<Prod>> products_;
    std::vector<std::pair<int, std::string>> ways_;  // to pay: each once, with its label
    Ref<runtime::Timer> patience_;
    Ref<SpriteModal> wait_;  // while it loads

    Ref<SpritePanelKprod> kprod_;
    Ref<SpritePanelProd> prod_;
    Ref<SpritePanelKpayid> kpayid_;
    Ref<SpritePanelCheckout> checkout_;
    Ref<SpriteTreeWizard> tree_;
};

}  // namespace zantalia
