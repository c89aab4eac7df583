#pragma once
#include <vector>

#include "client/payment/Prod.h"
#include "runtime/Event.h"

namespace zantalia {

// What comes of a purchase in the device's store. The mobile shell raises it on stage2d.
class IAPEvent : public runtime::Event {
public:
    static constexpr char ON_PRODUCTS_LOADED[] = "onProductsLoaded",
                          ON_PRODUCT_DETAILS_FAILED[] = "onProductDetailsFailed",
                          ON_PURCHASE_SUCCESS[] = "onPurchaseSuccess", ON_PURCHASE_FAILED[] = "onPurchaseFailed",
                          ON_PURCHASE_USER_CANCELLED[] = "onPurchaseUserCancelled",
                          ON_FULFILLMENT_FAILED[] = "onFulfillmentFailed";

    explicit IAPEvent(runtime::EventType type, int idProd = 0, int idOrder = 0, std::vector<Ref<Prod>> products = {})
        : Event(type), idProd(idProd), idOrder(idOrder), products(std::move(products)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<IAPEvent>(*this); }

    const int idProd;   // 0 before any purchase
    const int idOrder;  // 0 before the web server has opened one
    const std::vector<Ref<Prod>> products;
};

}  // namespace zantalia
