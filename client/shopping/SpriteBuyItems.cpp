#include "client/shopping/SpriteBuyItems.h"

#include "client/inventory/list/ListboxItems.h"
#include "client/model/Player.h"
#include "client/shopping/ItemVariations.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteBuyItems::SpriteBuyItems(int width, int height, const FString& buttonBuy, Player& player,
                               const std::vector<int>& rgitemid, bool fShowRelatedItems, Purchase purchase)
    : player_(&player),
      dxWidth_(width),
      dyHeight_(height),
      buttonBuy_(buttonBuy),
      purchase_(std::move(purchase)),
      loading_(TextHelper::addDialogText(
          *this, LS("quickshop.dialog.loading"), 5, 5, Styles::textformatDialogText, Colors::Cream)),
      variations_(
          make<ItemVariations>(rgitemid, fShowRelatedItems, ItemVariations::Ready(this, &SpriteBuyItems::showThings))) {
    DrawUtils::fillRect(graphics(), 0, 0, width, height, Colors::Plum);
}

SpriteBuyItems::~SpriteBuyItems() = default;

int SpriteBuyItems::listboxItemCount() const { return list_ ? list_->itemCount() : 0; }

void SpriteBuyItems::showThings(const std::vector<ItemLooks>* things) {
    if (!things) return loading_->setText(LS("list.failed"));
    loading_->removeFromParent();
    list_ = addChild(make<ListboxItems>(
        StyListboxItems{
            .fCombineItems = true,
            .fCharmStars = purchase_.fIsCharmTotem,
            .fIncludeAddToCart = true,
            .fLineSelection = true,
            .fAddToWishlistButton = fWishes,
            .kpriceToShow = Kprice::Buy,
            .fSingleColumnPricing = true,
            .pctDiscount = purchase_.pctDiscount},
        player_, dxWidth_, dyHeight_));
    list_->buttonAdd = buttonBuy_;
    list_->note = [this](const Item& item) { return noteFor(item); };
    list_->listen(EventAddToCart::EVENT, this, [this](EventAddToCart& event) { buy(*event.item); });
    list_->showLooks(*things);
    if (!things->empty()) list_->selectItem(things->front().rgitem.front().get());
}

// Until it is over nothing else can be pressed: one purchase at a time.
void SpriteBuyItems::buy(const Item& item) {
    setMouseChildren(false);
    helperBuyItem_ = make<HelperBuyItem>();
    for (const char* type : {HelperBuyItem::BUY_ITEM_INITIAL_ERROR, HelperBuyItem::BUY_ITEM_USER_CANCEL}) {
        helperBuyItem_->listen(type, this, &SpriteBuyItems::onPurchaseOver);
    }
    helperBuyItem_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, [this](EventBuyItemComplete& e) {
        onPurchaseOver();
        dispatchEvent(*e.clone());
    });
    helperBuyItem_->buyItem(item, *player_, purchase_);
}

void SpriteBuyItems::onPurchaseOver() {
    setMouseChildren(true);
    helperBuyItem_ = nullptr;
}

}  // namespace zantalia
