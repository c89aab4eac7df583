#include "client/shopping/DialogBuyItemsBase.h"

#include "client/shopping/SpriteBuyItems.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"

namespace zantalia {

using namespace runtime;

DialogBuyItemsBase::DialogBuyItemsBase(const Words& words, Player& player, const std::vector<int>& rgitemid,
                                       bool fShowRelatedItems, const Purchase& purchase, int dyExtraSpace)
    : DialogBase2(470, 100, {}, words.title, {.fCloseX = true, .fEnableAutoDialogScaling = true}) {
    constexpr int kRow = 88, kOpenRow = 210;
    const int wanted = (int(rgitemid.size()) - 1) * kRow + kOpenRow + dyExtraSpace;
    resize(-1, std::min(500, std::max(250 + dyExtraSpace, wanted)), true);
    spriteBuyItems_ = make<SpriteBuyItems>(
        dxWidthInner(), dyHeightInner() - dyExtraSpace, words.buttonBuy, player, rgitemid, fShowRelatedItems, purchase);
    spriteBuyItems_->setPosition(xLeft(), yTop() + dyExtraSpace);
    spriteBuyItems_->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, this, &DialogBuyItemsBase::onBuyItemComplete);
    addChild(spriteBuyItems_);
    auto frame = addChild(make<Sprite>());
    DrawUtils::drawRect(
        frame->graphics(), xLeft(), yTop(), dxWidthInner(), dyHeightInner(), Styles::colorDialogTextboxBorder);
}

DialogBuyItemsBase::~DialogBuyItemsBase() = default;

void DialogBuyItemsBase::onBuyItemComplete(EventBuyItemComplete& event) {
    close();
    dispatchEvent(*event.clone());
}

static DialogBuyItemsBase::Words quickShopWords(double pctDiscount, const FString& title) {
    const int percent = int(pctDiscount * 100 + 0.5);
    const FString usual = percent > 0 ? LS("quickshop.title_discount", percent) : LS("quickshop.title");
    return {title.length() ? title : usual, LS("quickshop.buying.button_buy")};
}

DialogQuickShop::DialogQuickShop(Player& player, const std::vector<int>& rgitemid, bool fShowRelatedItems,
                                 const Purchase& purchase, const FString& title)
    : DialogBuyItemsBase(quickShopWords(purchase.pctDiscount, title), player, rgitemid, fShowRelatedItems, purchase) {
    spriteBuyItems()->fWishes = true;
}

}  // namespace zantalia
