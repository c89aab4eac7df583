/*
 * Loads what is on sale and then answers questions about it from memory. A load goes step by step:
 * the gem offers, on a store platform the store's own list, the network currency, the product
 * reply and, if enabled, the stored card; only then is PRODUCTS_AND_PAYMENTS_LOADED raised.
 * fCancelled_ and fSucceeded_ make product replies that come too late fall away, and a timer
 * starts the whole chain again a limited number of times. One context at a time listens to the
 * device's store, and it is kept alive while it does.
 */
#include "client/payment/center/PaymentModel.h"

#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/payment/IAPEvent.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/center/PaymentCenterContext.h"
#include "client/payment/center/ProductTabEnum.h"
#include "client/payment/store/StoreRoad.h"
#include "client/protocol/JspPosts.h"

namespace zantalia {

using namespace runtime;

// Whose products the device's store sells. Its answers may come when the payment center is long closed.
static Ref<PaymentCenterContext>& storeCustomer() {
    // Allocated on first use and never deleted, so it can be used during static initialisation and
    // no destructor runs for it at exit.
    static auto& customer = *new Ref<PaymentCenterContext>;
    return customer;
}

static const PlayerReset::Entry kLeaveStore([] {
    if (storeCustomer()) storeCustomer()->payments->dispose();
});

// --- loading ---

void PaymentModel::loadProductsAndPaymentData() {
    // attempts_ is left alone here, because onTimeout() comes through this method for each retry
    // and would otherwise never reach its limit.
    fCancelled_ = fSucceeded_ = false;
    timeout_ = make<Timer>(RESPONSE_TIMEOUT, 1, Listener(this, &PaymentModel::onTimeout));
    timeout_->start();
    // Success and failure both lead to onCampaign(): products are loaded even without an offer.
    JspPosts::getGemOffer(
        {this,
         [this](Event& event) {
             PaymentHelper::parseGemOffers(event);
             onCampaign();
         }},
        {this, [this](Event& event) {
             PaymentHelper::onGetGemsOfferError(event);
             onCampaign();
         }});
}

// Requests under way are not called back; the flag makes onCampaign(), onNoReply() and onReply()
// ignore their answers. Resetting attempts_ gives the next load its full number of retries.
void PaymentModel::stopLoading() {
    if (timeout_) timeout_->stop();
    fCancelled_ = true;
    attempts_ = 0;
}

void PaymentModel::onCampaign() {
    if (fCancelled_) return;
    context_.raise(ProductCampaignEvent::UPDATE_DATA);
    if (!Plat::fSupportsAppStorePayment()) return requestProducts();
    // Listening starts before the request goes out, so that the answer cannot be missed. The chain
    // continues in onStoreProducts().
    listenToStore();
    stage2d()->dispatchEvent(PayloadEvent(ProductEvent::LOAD_PRODUCTS));
}

void PaymentModel::requestProducts() {
    PaymentHelper::getNetworkCurrency(
        {this, [this](const FormVariables& currency) {
             FormVariables more = currency;
             // The override is sent only if there is no network currency; otherwise the currency
             // fields go alone.
             if (ignoreCountryOverride && currency.empty()) {
                 more.emplace_back("ignoreCountryOverride", "true");
             }
             PaymentHelper::getProductsAndPaymentMethods(
                 {this, &PaymentModel::onReply}, giftPaymentUserId, more, {this, &PaymentModel::onNoReply});
         }});
}

// Most gaps in the network are short.
void PaymentModel::onNoReply() {
    constexpr double kPause = 1000;
    // Only the product request is repeated, and the timer keeps running, so these repeats end at
    // the latest when onTimeout() gives up.
    if (!fCancelled_ && !fSucceeded_) Delayer::call(kPause, {this, &PaymentModel::requestProducts});
}

void PaymentModel::onTimeout() {
    if (attempts_ < PRODUCT_RETRY_ATTEMPTS) {
        // The counter is raised inside the log call, so removing this line would make the retries
        // endless. With a limit of 3, the timeouts that find 0, 1 and 2 load again, and the fourth
        // reports NO_PRODUCTS_RESPONSE.
        Output::debug("Product timeout attempt #" + std::to_string(++attempts_));
        return loadProductsAndPaymentData();
    }
    fCancelled_ = true;
    attempts_ = 0;
    context_.raise(PaymentCenterEvent::NO_PRODUCTS_RESPONSE);
}

void PaymentModel::onReply(const Xml& xml) {
    if (timeout_) timeout_->stop();
    // After retries several requests may be under way; the first reply taken shuts out the others
    // until a new load begins.
    if (fCancelled_ || fSucceeded_) return;
    fSucceeded_ = true;
    products_ = Prod::parse(xml);
    note_ = xml.child("note").text();
    if (products_.empty()) return context_.raise(PaymentCenterEvent::EMPTY_PRODUCTS_RESPONSE);
    for (const Ref<Prod>& prod : products_) addPaymentMethods(*prod);
    // Most gems first. The sort is stable, so products with equal gems keep the order of the
    // reply: 100, 500, 100 becomes 500, 100, 100.
    std::stable_sort(products_.begin(), products_.end(), [](const Ref<Prod>& one, const Ref<Prod>& other) {
        return one->gemsNow > other->gemsNow;
    });
    const auto ready = [this] {
        if (Plat::fSupportsAppStorePayment()) takeStoreProducts();
        context_.raise(PaymentCenterEvent::PRODUCTS_AND_PAYMENTS_LOADED);
    };
    if (!Kworld::hasQuickBuyEnabled()) return ready();
    // The event waits for the card, because paymentDatas() marks the quick-buy method from
    // quickBuyInfo_ when the listeners ask.
    PaymentHelper::getQuickBuyInfo({this, [this, ready](const Ref<QuickBuyInfo>& info) {
                                        quickBuyInfo_ = info;
                                        ready();
                                    }});
}

// rgkpayid and rgstPayidLabel run in parallel: label i belongs to id i. A method that several
// products share is entered once, with the label met first. Products payable by {59, 13} and {13,
// 7} give 59, 13, 7.
void PaymentModel::addPaymentMethods(const Prod& prod) {
    for (std::size_t i = 0; i < prod.rgkpayid.size(); ++i) {
        const int id = prod.rgkpayid[i];
        const bool fKnown = std::any_of(
            paymentDatas_.begin(), paymentDatas_.end(), [&](const PaymentData& one) { return one.id == id; });
        if (!fKnown) paymentDatas_.emplace_back(id, prod.rgstPayidLabel[i]);
    }
}

// --- what there is ---

static std::vector<Ref<Prod>> cloned(const std::vector<Ref<Prod>>& products,
                                     const std::function<bool(const Prod&)>& wanted) {
    std::vector<Ref<Prod>> copies;
    for (const Ref<Prod>& prod : products) {
        if (wanted(*prod)) copies.push_back(prod->clone());
    }
    return copies;
}

std::vector<Ref<Prod>> PaymentModel::products() const {
    return cloned(products_, [](const Prod&) { return true; });
}

std::vector<Ref<Prod>> PaymentModel::getProductsByTab(int tabId) const {
    return cloned(products_, [tabId](const Prod& prod) {
        // Any id other than that of gems counts as the membership tab.
        return tabId == ProductTabEnum::GEMS.id ? prod.kprod == Kprod::Gems : prod.isMembership();
    });
}

// Gives a new clone at each call, so changing it does not change the model.
Ref<Prod> PaymentModel::getProductById(int id) const {
    const auto found = cloned(products_, [id](const Prod& prod) { return prod.idprod == id; });
    return found.empty() ? nullptr : found[0];
}

bool PaymentModel::showMembershipProducts() const {
    return std::any_of(products_.begin(), products_.end(), [](const Ref<Prod>& prod) { return prod->isMembership(); });
}

std::vector<PaymentData> PaymentModel::paymentDatas() const {
    std::vector<PaymentData> datas = paymentDatas_;
    for (PaymentData& data : datas) {
        // The card is attached to the copies only, at the time of asking, so clearQuickBuyInfo()
        // takes effect with the next call.
        data.setQuickBuyInfo(quickBuyInfo_ && quickBuyInfo_->kpayid == data.id ? quickBuyInfo_ : nullptr);
    }
    return datas;
}

std::vector<PaymentData> PaymentModel::paymentDatasForProduct(int productId) const {
    const Ref<Prod> prod = getProductById(productId);
    std::vector<PaymentData> datas = paymentDatas();
    std::erase_if(datas, [&](const PaymentData& data) { return std::ranges::count(prod->rgkpayid, data.id) == 0; });
    // Cash goes first, then mail, each only while there are more than four. Of five methods with
    // both among them only cash is dropped and mail stays; of six both go. If neither is present,
    // nothing is removed and the list may stay longer.
    for (int slow : {CASH_PAYMENT_ID, MAIL_PAYMENT_ID}) {
        if (datas.size() > MAX_PAYMENT_OPTIONS) {
            std::erase_if(datas, [slow](const PaymentData& data) { return data.id == slow; });
        }
    }
    return datas;
}

void PaymentModel::clearQuickBuyInfo() {
    if (!quickBuyInfo_) return;
    QuickBuyInfo::clearQuickBuyInfo();
    quickBuyInfo_ = nullptr;
}

// --- the device's store ---

void PaymentModel::listenToStore() {
    StoreRoad::open();
    // A retry comes here again with the same context; returning keeps its handlers from being
    // registered twice. Another customer is made to remove its own before this one takes over.
    if (storeCustomer() == &context_) return;
    if (storeCustomer()) storeCustomer()->payments->dispose();
    storeCustomer() = Ref<PaymentCenterContext>(&context_);
    stage2d()->listen(IAPEvent::ON_PRODUCTS_LOADED, this, &PaymentModel::onStoreProducts);
    stage2d()->listen(IAPEvent::ON_PRODUCT_DETAILS_FAILED, this, &PaymentModel::onStoreError);
    for (const char* end :
         {IAPEvent::ON_PURCHASE_SUCCESS, IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_PURCHASE_USER_CANCELLED}) {
        stage2d()->listen(end, this, &PaymentModel::onPurchaseEnded);
    }
    stage2d()->listen(IAPEvent::ON_FULFILLMENT_FAILED, this, &PaymentModel::onFulfillmentFailed);
}

void PaymentModel::dispose() {
    if (storeCustomer() != &context_) return;
    // The static Ref may be the last one to the context, which owns this model. Holding it until
    // the method returns keeps the members below valid.
    const Ref<PaymentCenterContext> keep = std::exchange(storeCustomer(), nullptr);
    if (!stage2d()) return;
    // Must mirror listenToStore(): an event added there has to be removed here as well.
    stage2d()->removeEventListener(IAPEvent::ON_PRODUCTS_LOADED, {this, &PaymentModel::onStoreProducts});
    stage2d()->removeEventListener(IAPEvent::ON_PRODUCT_DETAILS_FAILED, {this, &PaymentModel::onStoreError});
    for (const char* end :
         {IAPEvent::ON_PURCHASE_SUCCESS, IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_PURCHASE_USER_CANCELLED}) {
        stage2d()->removeEventListener(end, {this, &PaymentModel::onPurchaseEnded});
    }
    stage2d()->removeEventListener(IAPEvent::ON_FULFILLMENT_FAILED, {this, &PaymentModel::onFulfillmentFailed});
}

// A store that is still loading says at first that it has nothing.
void PaymentModel::onStoreProducts(IAPEvent& event) {
    storeProducts_ = event.products;
    // The timer runs on meanwhile, so a store that stays empty ends in onTimeout().
    if (!storeProducts_.empty()) requestProducts();
}

// The store's list, in its order; of what kind each is and what members get, the web server knows better.
void PaymentModel::takeStoreProducts() {
    // The twins come from products_, so it may be replaced only after the loop. A product that
    // only the web server knows disappears; one that only the store knows stays as the store gave
    // it. The price is not copied, so a product with a twin keeps the store's own.
    for (const Ref<Prod>& offered : storeProducts_) {
        const Ref<Prod> twin = getProductById(offered->idprod);
        if (!twin) continue;
        offered->kprod = twin->kprod;
        if (!twin->isMembership()) continue;
        offered->gemsNow = twin->gemsNow;
        offered->gemsMonthly = twin->gemsMonthly;
        offered->isSubscription = twin->isSubscription;
        offered->paymentModelLabel = twin->paymentModelLabel;
        offered->paymentModelDescriptionLabel = twin->paymentModelDescriptionLabel;
    }
    products_ = storeProducts_;
}

void PaymentModel::onStoreError() {
    // Without this the timer would start a new load behind the error message.
    if (timeout_) timeout_->stop();
    if (fCancelled_) return;
    context_.raise(
        PaymentCenterEvent::SHOW_POPUP,
        {{"title", LS("paymentcenter.error.title").toString()},
         {"message", LS("paymentcenter.error.products").toString()},
         {"close", true}});
}

// Success, failure and cancelling all close the payment center in the same way.
void PaymentModel::onPurchaseEnded() { context_.dispatchEvent(Event("close")); }

void PaymentModel::onFulfillmentFailed(IAPEvent& event) {
    if (Plat::current().fSupressIAPFailureError()) return;
    context_.raise(PaymentCenterEvent::SHOW_POPUP, {{"title", LS("paymentcenter.error.title").toString()},
                                                    {"message", PaymentHelper::textNotFulfilled(event.idOrder)}});
}

}  // namespace zantalia
