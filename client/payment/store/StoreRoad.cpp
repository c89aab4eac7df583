#include "client/payment/store/StoreRoad.h"

#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/payment/IAPEvent.h"
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

using namespace runtime;

static Ref<StoreRoad>& onlyRoad() {
    static auto& road = *new Ref<StoreRoad>;
    return road;
}

static const PlayerReset::Entry kCloseRoad([] { onlyRoad() = nullptr; });

void StoreRoad::open() {
    if (!onlyRoad()) {
        onlyRoad() = make<StoreRoad>();
        onlyRoad()->listen();
    }
    if (!onlyRoad()->purchase_) onlyRoad()->onLoadProducts();
}

void StoreRoad::openAnew() {
    if (onlyRoad()) onlyRoad()->purchase_ = nullptr;
}

// The phone may have ended the program while its store took the money, or have left the network: what is paid comes
// with the next start, or as soon as he is back.
static const bool kStarted =
    (InfoMessageHandler::addAcceptedStep([] {
         if (InAppPurchase::isSupported()) StoreRoad::open();
     }),
     true);

void StoreRoad::listen() {
    stage2d()->listen(ProductEvent::LOAD_PRODUCTS, this, &StoreRoad::onLoadProducts);
    stage2d()->listen(ProductEvent::PURCHASE, this, &StoreRoad::onPurchase);
}

void StoreRoad::onLoadProducts() {
    if (purchase_) {
        stage2d()->dispatchEvent(IAPEvent(IAPEvent::ON_PRODUCTS_LOADED, 0, 0, purchase_->productInfo));
        return;
    }
    purchase_ = make<InAppPurchase>();
    for (const char* type :
         {IAPEvent::ON_PRODUCTS_LOADED, IAPEvent::ON_PURCHASE_SUCCESS, IAPEvent::ON_PURCHASE_USER_CANCELLED}) {
        purchase_->listen(type, this, [](IAPEvent& event) { stage2d()->dispatchEvent(event); });
    }
    // After these the next customer finds the store opened anew. That also hands in what is paid and has not arrived.
    for (const char* type :
         {IAPEvent::ON_PRODUCT_DETAILS_FAILED, IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_FULFILLMENT_FAILED}) {
        purchase_->listen(type, this, [this](IAPEvent& event) {
            purchase_ = nullptr;
            stage2d()->dispatchEvent(event);
        });
    }
    if (InAppPurchase::isSupported()) purchase_->start();
}

void StoreRoad::onPurchase(PayloadEvent& event) {
    const Ref<Prod> prod = event.payload->object<Prod>("prod");
    if (!purchase_ || !prod) return;
    purchase_->purchase(prod, int(event.payload->number("recipientUserID").value_or(0)));
}

}  // namespace zantalia
