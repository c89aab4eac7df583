#include "client/payment/store/IStore.h"

#include "client/model/Props.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/IAPEvent.h"
#include "client/payment/store/StoreHelper.h"
#include "client/shell/Shell.h"
#include "runtime/DeviceServices.h"

namespace zantalia {

using namespace runtime;

static int kindOf(const std::string& title) {
    if (title.find("Elite") != std::string::npos) return Kprod::Platinum;
    return title.ends_with("Membership") ? Kprod::Membership : Kprod::Gems;
}

std::vector<Ref<Prod>> IStore::knownProducts() {
    std::vector<Ref<Prod>> products;
    for (const Json& row : Props::AppStore::rgGemProducts()) {
        const std::string title = row["title"].text();
        products.push_back(Prod::fromIAP(
            row["id"].text(), title, row["localizedPrice"].text(), row["sortPrice"].text(), "desc", kindOf(title)));
        products.back()->setStExternalProductId(row["external_id"].text());
    }
    return products;
}

void IStore::loadProducts() {
    Json ids = Json::list();
    for (const Ref<Prod>& prod : knownProducts()) ids.append(prod->stExternalProductId());
    DeviceServices::call(DeviceService::Store, "products", Json::object({{"ids", ids}}), {this, &IStore::onProducts});
}

void IStore::onProducts(const Json& reply) {
    if (reply.has("error")) return fail(IAPEvent::ON_PRODUCT_DETAILS_FAILED, reply["error"].text());
    productInfo_.clear();
    for (const Ref<Prod>& prod : knownProducts()) {
        for (const Json& offered : reply["products"]) {
            if (offered["id"].text() != prod->stExternalProductId()) continue;
            prod->price = prod->shortPrice = prod->localizedPrice = offered["price"].text();
            productInfo_.push_back(prod);
        }
    }
    std::stable_sort(productInfo_.begin(), productInfo_.end(), &StoreHelper::sortByPrice);
    const auto arrived = [](const ParamsInitiatePaymentResponse& order) {
        if (order.kresult != ParamsInitiatePaymentResponse::KresultSuccess) return;
        PaymentHelper::updateGems();
        if (Shell* shell = ShellSingleton::shell()) {
            shell->showToasterMessage({.text = LS("purchase_center.quickbuy.success.text"), .priority = 1});
        }
    };
    for (const Json& open : reply["open"]) fulfil(open, int(open["order"].integer()), OnOrder(this, arrived));
    dispatchEvent(IAPEvent(IAPEvent::ON_PRODUCTS_LOADED));
}

void IStore::purchase(int idOrder, const std::string& productID, const OnOrder& onComplete) {
    DeviceServices::call(
        DeviceService::Store, "buy", Json::object({{"id", productID}, {"order", idOrder}}),
        {this, [this, idOrder, onComplete](const Json& reply) { onPurchase(reply, idOrder, onComplete); }});
}

void IStore::onPurchase(const Json& reply, int idOrder, const OnOrder& onComplete) {
    if (reply.has("error")) return fail(IAPEvent::ON_PURCHASE_FAILED, reply["error"].text());
    if (reply["cancelled"].flag()) return fail(IAPEvent::ON_PURCHASE_USER_CANCELLED, "");
    ProcessingNotice::show(ProcessingNotice::Closable::Yes);  // he has paid: whoever reads nothing buys again
    fulfil(reply, idOrder, onComplete);
}

void IStore::fulfil(const Json& purchase, int idOrder, const OnOrder& onComplete) {
    const auto onAnswer = [purchase, onComplete](const ParamsInitiatePaymentResponse& order) {
        if (order.kresult == ParamsInitiatePaymentResponse::KresultSuccess) {
            DeviceServices::call(DeviceService::Store, "finish", Json::object({{"receipt", purchase["receipt"]}}));
        }
        onComplete(order);
    };
    complete(purchase, idOrder, {this, onAnswer});
}

void IStore::fail(const char* event, const std::string& errorText) {
    errorText_ = errorText;
    dispatchEvent(IAPEvent(event));
}

// --- what each store proves a payment with ---

void IOSStore::complete(const Json& purchase, int idOrder, const OnOrder& onComplete) const {
    PaymentHelper::completeiTunesPayment(purchase["receipt"].text(), idOrder, onComplete);
}

void GooglePlayStore::complete(const Json& purchase, int idOrder, const OnOrder& onComplete) const {
    PaymentHelper::completeGooglePlayPayment(
        purchase["receipt"].text(), purchase["token"].text(), purchase["signature"].text(), idOrder, onComplete);
}

void AmazonStore::complete(const Json& purchase, int idOrder, const OnOrder& onComplete) const {
    PaymentHelper::completeAmazonPayment(purchase["receipt"].text(), purchase["user"].text(), idOrder, onComplete);
}

void PlayphoneIStore::complete(const Json& purchase, int idOrder, const OnOrder& onComplete) const {
    PaymentHelper::completePlayPhonePayment(
        purchase["receipt"].text(), idOrder, purchase["package"].text(), purchase["platform"].text(), onComplete);
}

}  // namespace zantalia
