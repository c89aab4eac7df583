#pragma once
#include "client/payment/PaymentHelper.h"
#include "client/payment/Prod.h"
#include "runtime/EventDispatcher.h"
#include "runtime/Json.h"

namespace zantalia {

// The device's store. It asks for its products when it is made, and raises an IAPEvent when they have come; a purchase
// ends with the web server's answer, or with an event. What the web server has not acknowledged stays open in the
// store: it is handed in again whenever products load.
class IStore : public runtime::EventDispatcher {
public:
    using OnOrder = PaymentHelper::OnOrder;

    // What the program knows of its products before a store is asked.
    static std::vector<Ref<Prod>> knownProducts();

    void loadProducts();
    void purchase(int idOrder, const std::string& productID, const OnOrder& onComplete);
    const std::string& errorText() const { return errorText_; }
    const std::vector<Ref<Prod>>& productInfo() const { return productInfo_; }

protected:
    // Hands the store's receipt to the web server.
    virtual void complete(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete) const = 0;

private:
    void onProducts(const runtime::Json& reply);
    void onPurchase(const runtime::Json& reply, int idOrder, const OnOrder& onComplete);
    void fulfil(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete);
    void fail(const char* event, const std::string& errorText);

    std::string errorText_;
    std::vector<Ref<Prod>> productInfo_;
};

class IOSStore : public IStore {
    void complete(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete) const override;
};
class GooglePlayStore : public IStore {
    void complete(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete) const override;
};
class AmazonStore : public IStore {
    void complete(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete) const override;
};
class PlayphoneIStore : public IStore {
    void complete(const runtime::Json& purchase, int idOrder, const OnOrder& onComplete) const override;
};

}  // namespace zantalia
