#include "client/payment/center/PaymentCenterCommands.h"

#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/payment/HelperProductCheckout.h"
#include "client/payment/center/PaymentCenterContext.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/PopUpMessage.h"

namespace zantalia {

using namespace runtime;

PaymentCenterContext::PaymentCenterContext()
    : payments(make<PaymentModel>(*this)), campaign(make<CampaignModel>(*this)) {
    static constexpr std::pair<const char*, void (*)(PaymentCenterContext&, PayloadEvent&)> kCommands[] = {
        {PaymentCenterEvent::LOAD_STRING_RESOURCES, &LoadPaymentCenterStringsCommand},
        {PaymentCenterEvent::STRING_RESOURCES_LOADED, &ParseProductsAndPaymentsCommand},
        {PaymentCenterEvent::SHOW_POPUP, &DisplayErrorDialogCommand},
        {PaymentCenterEvent::NO_PRODUCTS_RESPONSE, &ProductErrorDialogCommand},
        {PaymentCenterEvent::EMPTY_PRODUCTS_RESPONSE, &ProductErrorDialogCommand},
        {ProductEvent::PURCHASE, &PurchaseProductCommand},
        {ProductCampaignEvent::UPDATE_DATA, &UpdateCampaignDataCommand}};
    for (const auto& [event, command] : kCommands) {
        listen(event, this, [this, command = command](PayloadEvent& payload) { command(*this, payload); });
    }
}

// Texts that cannot be had are no reason to wait: the program has English ones.
void LoadPaymentCenterStringsCommand(PaymentCenterContext& context, PayloadEvent&) {
    GlobalStringResources::ensureStringsAndFontsLoaded(
        {&context, [&context] { context.raise(PaymentCenterEvent::STRING_RESOURCES_LOADED); }});
}

void ParseProductsAndPaymentsCommand(PaymentCenterContext& context, PayloadEvent&) {
    context.payments->loadProductsAndPaymentData();
}

void DisplayErrorDialogCommand(PaymentCenterContext& context, PayloadEvent& event) {
    auto popup = make<PopUpMessage>(400, 200);
    popup->show(event.payload->text("title").value_or(""), event.payload->text("message").value_or(""));
    if (event.payload->flag("close")) {
        popup->listen("close", &context, [&context] { context.dispatchEvent(Event("close")); });
    }
    popup->setPosition(
        int(stage2d()->width() / 2) - int(popup->width() / 2), int(stage2d()->height() / 2) - int(popup->height() / 2));
    stage2d()->addChild(popup);
}

void ProductErrorDialogCommand(PaymentCenterContext& context, PayloadEvent& event) {
    const bool fEmpty = event.type() == PaymentCenterEvent::EMPTY_PRODUCTS_RESPONSE;
    Output::warn("PRODUCT AND PAYMENT ERROR: " + event.type().text());
    GoogleTrack::track(fEmpty ? "ProductsAndPaymentsEmptyProducts" : "ProductsAndPaymentsNoResponse");
    make<DialogMessageBox>(LS("purchase_center.error.title"), LS("paymentchoice.no_product_refresh"), std::nullopt, 450)
        ->showModal();
    context.dispatchEvent(Event("close"));
}

void PurchaseProductCommand(PaymentCenterContext& context, PayloadEvent&) {
    PaymentCenterViewModel& choice = context.choice;
    const PaymentModel& payments = *context.payments;
    const int id = std::exchange(choice.selectedProductId, -1);
    choice.selectedTab = -1;
    const Ref<Prod> prod = payments.getProductById(id);
    if (!prod) return Output::error("Could not find Product: " + std::to_string(id));
    if (Plat::fSupportsAppStorePayment()) {
        auto payload = make<NamedValues>();
        payload->set("prod", prod);
        // A present names who gets it.
        if (payments.giftPaymentUserId) payload->set("recipientUserID", payments.giftPaymentUserId);
        stage2d()->dispatchEvent(PayloadEvent(ProductEvent::PURCHASE, payload));
        return;
    }
    HelperProductCheckout::Purchase purchase{
        .prod = prod,
        .kpayid = choice.selectedPaymentId,
        .useridGiftPayment = payments.giftPaymentUserId,
        .nameGiftPayment = payments.giftpaymentUsername,
        .ignoreCountryOverride = payments.ignoreCountryOverride};
    if (choice.isQuickBuy && payments.quickBuyInfo()) {
        purchase.quickBuyID = payments.quickBuyInfo()->quickPayID;
        purchase.cvv2 = choice.cvv;
    }
    make<HelperProductCheckout>(*stage2d(), purchase)->checkout();
}

void UpdateCampaignDataCommand(PaymentCenterContext& context, PayloadEvent&) { context.campaign->updateCampaignData(); }

}  // namespace zantalia
