#include "client/shopping/Buyer.h"

#include <algorithm>

#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/model/ShopMessages.h"
#include "client/shopping/trade/DialogMakeTradeOffer.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

bool isSameThing(const Item& one, const Item& other) {
    return one.getBaseURL() == other.getBaseURL() && one.getDurationInSeconds() == other.getDurationInSeconds();
}

static bool makesRoom(const Item& item) { return item.parseActionVerb() == "inv"; }

bool isEnoughOnce(const Item& item) {
    return item.isClothes() || item.isClothingSetBox() || makesRoom(item) ||
           std::ranges::count(kEnoughOnce, item.subtype_) > 0;
}

std::string textAboutAnother(const std::string& group, const Item& item) {
    return group + (makesRoom(item) ? ".in_vain" : ".message");
}

Kinventory inventoryFor(const Item& item) { return item.isFurniture() ? Kinventory::Condo : Kinventory::Personal; }

bool isAmong(const Item::List& owned, const Item& item) {
    const auto has = [&owned](const auto& fits) { return std::ranges::any_of(owned, fits); };
    const std::vector<int> pieces = item.isClothingSetBox() ? item.getClothingSetBoxItemids() : std::vector<int>();
    const bool fPieces = std::ranges::all_of(
        pieces, [&has](int id) { return has([id](const Ref<Item>& one) { return one->getItemID() == id; }); });
    return has([&item](const Ref<Item>& one) { return isSameThing(*one, item); }) || (!pieces.empty() && fPieces);
}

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
    if (item->marketpost && item->shopFields().ownerID_ == Pcache::useridMe()) {
        inform(LS("quickshop.buying.title"), HelperBuyItem::getErrorMessage(Kserror::BuyingItemYouListed));
        return over(End::GivenUp);
    }
    if (item->marketpost && *item->marketpost->ksaletype == Ksaletype::Trade) {
        return Mcache::populateMarketPrices({item}, false, {this, [item] { offerTrade(item); }});
    }
    if (item->marketpost) purchase.useridSelling = item->shopFields().ownerID_;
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
