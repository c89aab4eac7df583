#include "client/payment/center/PaymentCenter.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/text/Utf.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/center/Mediator.h"
#include "client/payment/center/PaymentCenterPopup.h"
#include "client/ui/Shade.h"
#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

// This is here from the start: the first thing that it hears is what the module is for.
class PaymentCenterMediator : public Mediator<PaymentCenter> {
public:
    using Mediator::Mediator;
    void onRegister() {
        context_.listen("close", this, &PaymentCenterMediator::onClose);
        context_.listen(PaymentCenterEvent::PRODUCTS_AND_PAYMENTS_LOADED, this, &PaymentCenterMediator::onLoaded);
        context_.listen(PaymentCenterEvent::SHOW_POPUP, this, &PaymentCenterMediator::stopWaiting);
        context_.listen(TabEvents::SELECTED, this, [this] { view_.clearInitTab(); });
        view_.listen(PaymentCenterEvent::COMPONENT_INITIALIZED, this, &PaymentCenterMediator::onInitialized);
    }

private:
    void onInitialized(PayloadEvent& event) {
        constexpr double kPatience = 250;  // ms
        PaymentModel& payments = *context_.payments;
        payments.giftPaymentUserId = int(event.payload->number("useridGiftPayment").value_or(0));
        payments.giftpaymentUsername = event.payload->text("stNameGiftPayment").value_or("");
        payments.ignoreCountryOverride = event.payload->flag("ignoreCountryOverride");
        int& tab = context_.choice.selectedTab;
        if (view_.initTab()) {
            tab = view_.initTab()->id;
        } else if (tab < 0) {
            tab = ProductTabEnum::GEMS.id;
        }
        patience_ = make<Timer>(kPatience, 1, Listener(&view_, &PaymentCenter::showLoading));
        patience_->start();
        context_.raise(PaymentCenterEvent::LOAD_STRING_RESOURCES, {{"view", Ref<PaymentCenter>(&view_)}});
    }
    void onLoaded() {
        view_.initializeView();
        stopWaiting();
    }
    void onClose() {
        stopWaiting();
        context_.payments->stopLoading();
        view_.dispatchEvent(Event("close"));
    }
    void stopWaiting() {
        patience_ = nullptr;
        view_.hideLoading();
    }

    Ref<Timer> patience_;
};

PaymentCenter::PaymentCenter()
    : context_(make<PaymentCenterContext>()), mediator_(make<PaymentCenterMediator>(*this, *context_)) {
    mediator_->onRegister();
}

PaymentCenter::~PaymentCenter() = default;

bool PaymentCenter::initComponent(const Ref<NamedValues>& params) {
    const auto begin = [this, params] {
        dispatchEvent(PayloadEvent(PaymentCenterEvent::COMPONENT_INITIALIZED, params));
    };
    if (stage()) {
        begin();
    } else {
        listen("addedToStage", this, begin);
    }
    return true;
}

void PaymentCenter::setTab(const std::string& value) {
    const auto& types = ProductTabEnum::MEMBERSHIP.productTypes;
    const bool fMembership = std::find(std::begin(types), std::end(types), lowerCase(value)) != std::end(types);
    initTab_ = fMembership ? &ProductTabEnum::MEMBERSHIP : &ProductTabEnum::GEMS;
}

void PaymentCenter::initializeView() {
    if (popup_) {
        popup_->addProducts();
    } else {
        addChild(make<Shade>());
        popup_ = make<PaymentCenterPopup>(*context_);
        popup_->setY((SpriteStage2d::designHeight - ArtLibrary::size("PaymentCenterBackgroundAsset").y) / 2);
    }
    addChild(popup_);
}

// Without an answer it stands there for more than a minute: whoever has no patience closes it.
void PaymentCenter::showLoading() {
    loading_ = noticeOfLoading();
    loading_->listen(DialogBase2::EVENT_CLOSEX_CLICK, this, [this] { context_->dispatchEvent(Event("close")); });
    loading_->showModal();
}

void PaymentCenter::hideLoading() {
    if (const Ref<DialogBase2> loading = std::exchange(loading_, nullptr)) loading->close();
}

static const Components::Entry<PaymentCenter> kPaymentCenterModule("paymentcenter");

}  // namespace zantalia
