#include "client/shopping/Buyer.h"

#include "client/model/Pcache.h"
#include "client/shopping/trade/DialogMakeTradeOffer.h"

namespace zantalia {

using namespace runtime;

static void offerTrade(const Ref<Item>& item) {
    const bool fPriced = item->marketstat && item->marketstat->ccoinAverageSale > 0;
    if (!fPriced && Pcache::playerMe()->fLimitTradesToMPA()) {
        make<DialogMessageBox>(LS("tradeitem.dialog_market_price_missing.title"),
                               LS("tradeitem.dialog_market_price_missing.message"), std::nullopt, 425)
            ->showModal();
        return;
    }
    make<DialogMakeTradeOffer>(item)->showModal();
}

void Buyer::buy(const Ref<Item>& item, Purchase purchase, Over over) {
    if (buying_) return;
    if (item->marketpost && item->shopFields().m_OwnerID == Pcache::useridMe()) {
        make<DialogMessageBox>(
            LS("quickshop.buying.title"), HelperBuyItem::getErrorMessage(Kserror::BuyingItemYouListed))
            ->showModal();
        return over(End::GivenUp);
    }
    if (item->marketpost && *item->marketpost->ksaletype == Ksaletype::Trade) return offerTrade(item);
    if (item->marketpost) purchase.useridSelling = item->shopFields().m_OwnerID;
    buying_ = make<HelperBuyItem>();
    for (const char* type : {HelperBuyItem::BUY_ITEM_INITIAL_ERROR, HelperBuyItem::BUY_ITEM_USER_CANCEL}) {
        buying_->listen(type, this, [this, over] {
            buying_ = nullptr;
            over(End::GivenUp);
        });
    }
    buying_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, [this, over](EventBuyItemComplete& event) {
        buying_ = nullptr;
        over(event.kserror.fSuccess() ? End::Bought : End::Refused);
    });
    buying_->buyItem(*item, *Pcache::playerMe(), std::move(purchase));
}

}  // namespace zantalia
