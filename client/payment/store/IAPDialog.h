#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/payment/store/InAppPurchase.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class IAPEvent;

// Sells gems and memberships through the device's store, where the payment center is switched off.
class IAPDialog : public DialogBase2 {
public:
    IAPDialog();

private:
    void onNoProducts();
    void showMessage(const FString& text);
    void showProducts();
    Ref<SpriteButton> buttonFor(const Ref<Prod>& prod);
    void setButtonsEnabled(bool fEnabled);
    void onEnd();
    void onFulfillmentFailed(IAPEvent& event);

    Ref<InAppPurchase> purchase_;
    Ref<LocaleTextField> message_;
    std::vector<Ref<SpriteButton>> buttons_;
};

}  // namespace zantalia
