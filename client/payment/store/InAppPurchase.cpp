#include "client/payment/store/InAppPurchase.h"

#include <stdexcept>

#include "client/boot/Kmobilestore.h"
#include "client/boot/Plat.h"
#include "client/boot/Version.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/model/Props.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/IAPEvent.h"

namespace zantalia {

using namespace runtime;
using Response = ParamsInitiatePaymentResponse;

static Ref<IStore> storeOfDevice() {
    const Kmobilestore* store = Plat::fSupportsAppStorePayment() ? Plat::current().mobileStore() : nullptr;
    if (store == &Kmobilestore::iOSAppStore) return make<IOSStore>();
    if (store == &Kmobilestore::KindleAppStore) return make<AmazonStore>();
    if (store == &Kmobilestore::GooglePlayStore) return make<GooglePlayStore>();
    if (store == &Kmobilestore::PlayphoneAppStore) return make<PlayphoneIStore>();
    return nullptr;
}

bool InAppPurchase::isSupported() { return bool(storeOfDevice()); }

void InAppPurchase::start() {
    store_ = storeOfDevice();
    if (!store_) throw std::logic_error("InAppPurchase.start() called, but no app store was matched.");
    store_->listen(IAPEvent::ON_PRODUCTS_LOADED, this, &InAppPurchase::onStoreProducts);
    store_->listen(IAPEvent::ON_PRODUCT_DETAILS_FAILED, this, &InAppPurchase::onStoreError);
    store_->listen(IAPEvent::ON_PURCHASE_FAILED, this, &InAppPurchase::onStoreError);
    store_->listen(IAPEvent::ON_PURCHASE_USER_CANCELLED, this, &InAppPurchase::onCancelled);
    store_->loadProducts();
}

// --- a purchase ---

void InAppPurchase::purchase(const Ref<Prod>& prod, int useridGiftPayment) {
    ProcessingNotice::show();  // nothing else is chosen until the store asks
    logPurchaseStep(
        "initiating payment with korvane server: clientVersion=" + Version::getVersion() +
            " prodId=" + std::to_string(prod->idprod) + " productToPurchase=" + prod->productID +
            " externalProduct=" + prod->stExternalProductId(),
        0);
    PaymentHelper::initiatePayment(
        prod->idprod, Plat::current().idMobileStorePaymentMethod(),
        {this, [this, prod](const Response& order) { onOrder(prod, order); }}, useridGiftPayment);
    logPurchaseStep("initiatePayment returned", 0);
}

void InAppPurchase::onOrder(const Ref<Prod>& prod, const Response& order) {
    ProcessingNotice::close();
    prod_ = prod;
    idOrder_ = order.orderid;
    logPurchaseStep("onCompleteTransaction::  result: " + order.toString(), idOrder_);
    if (order.kresult != Response::KresultSuccess) return onRefused(order);
    try {
        payInStore();
    } catch (const std::exception& error) {
        logPurchaseException(error, idOrder_);
        throw;
    }
}

void InAppPurchase::onRefused(const Response& order) {
    Output::trace("*\n* IN APP PURCHASE ABORTED\n*");
    logPurchaseStep("purchase attempt aborted: " + order.toString(), idOrder_);
    showDebugDialog("purchase attempt aborted" + order.toString());
    errorText = order.error;
    raise(IAPEvent::ON_PURCHASE_FAILED);
    if (order.kresult == Response::KresultOverLimit) return askForHigherLimit(prod_->idprod);
    showCheckoutError(order.error);
}

void InAppPurchase::payInStore() {
    if (!store_) {
        throw std::logic_error("InAppPurchase.onCompleteTransaction() called, but no app store was matched.");
    }
    Output::trace("Initiating purchase from mobile store: " + Plat::current().mobileStore()->toString());
    const auto completed = [this, prod = prod_, id = idOrder_](const Response& order) {
        prod_ = prod;  // another one may have begun since
        idOrder_ = id;
        onCompleted(order);
    };
    store_->purchase(idOrder_, prod_->stExternalProductId(), {this, completed});
}

void InAppPurchase::onCompleted(const Response& order) {
    ProcessingNotice::close();
    logPurchaseStep("Purchase complete:" + order.toString(), idOrder_);
    if (order.kresult != Response::KresultSuccess) {
        raise(IAPEvent::ON_FULFILLMENT_FAILED);
        Output::trace("*\n* IN APP PURCHASE NOT FULFILLED\n*");
        logPurchaseStep("PURCHASE SUCCEEDED ON STORE BUT FAILED ON OUR SERVER: " + order.toString(), idOrder_);
        return showDebugDialog("IAP not fulfilled" + order.toString());
    }
    Tracker::instance().inAppPurchaseCompleted(prod_->productID, std::to_string(idOrder_));
    stage2d()->dispatchEvent(Event("updateGems"));  // the shell asks for them
    raise(IAPEvent::ON_PURCHASE_SUCCESS);
    Props::Marketing::recordInAppPurchase();
    showCheckoutSuccess();
}

// --- what the store says ---

void InAppPurchase::onStoreProducts() {
    errorText = store_->errorText();
    productInfo = store_->productInfo();
    raise(IAPEvent::ON_PRODUCTS_LOADED);
}

void InAppPurchase::onStoreError(Event& event) {
    errorText = store_->errorText();
    const bool fPurchase = event.type() == IAPEvent::ON_PURCHASE_FAILED;
    raise(fPurchase ? IAPEvent::ON_PURCHASE_FAILED : IAPEvent::ON_PRODUCT_DETAILS_FAILED);
    if (!fPurchase) return;
    ProcessingNotice::close();
    showCheckoutError(errorText);
}

void InAppPurchase::onCancelled() {
    Tracker::instance().inAppPurchaseCancelled(std::to_string(prod_ ? prod_->idprod : 0), std::to_string(idOrder_));
    logPurchaseStep("onPurchaseUserCancelled", idOrder_);
    errorText.clear();
    raise(IAPEvent::ON_PURCHASE_USER_CANCELLED);
}

void InAppPurchase::raise(const char* type) {
    const bool fProducts = type == IAPEvent::ON_PRODUCTS_LOADED;
    dispatchEvent(
        IAPEvent(type, prod_ ? prod_->idprod : 0, idOrder_, fProducts ? productInfo : std::vector<Ref<Prod>>()));
}

}  // namespace zantalia
