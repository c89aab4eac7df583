#include "client/shopping/store/SpriteShop.h"

#include "client/inventory/EventCategorySelectionChanged.h"
#include "client/model/Player.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kShelfHead = 38;

SpriteShop::SpriteShop(const Kstore& kstore, const Ref<Player>& player, int width, int height, OwnedTest owned)
    : kstore_(kstore), player_(player), width_(width), head_(addChild(make<Sprite>())) {
    const Kcatvis& kcatvis = kstore.fMarketplace ? Kcatvis::Market : kstore.kgift ? Kcatvis::GiftShop : Kcatvis::Store;
    for (const auto tree : kstore.rgtree) roots_.push_back(make<Catg>(tree(), nullptr, kcatvis, false));
    showAgain();
    categories_ = make<ScrollableTabPane>(
        width, height - kShelfHead,
        ScrollableTabPane::Options{
            .fScroll = true, .topMargin = 4, .alpha = 0, .styScroll = StyScrollBar::Profile3ScrollBar()});
    auto tiles = make<SpriteCategories>(roots_, width - 20, player->isMale(),
                                        SpriteCategories::Options{.alphaInactive = 1, .fProfile3 = true});
    tiles->addEventListener(EventCategorySelectionChanged::SELECTION_CHANGED,
                            {this, [this](EventCategorySelectionChanged& event) { showCategory(event.catg); }});
    categories_->insert(tiles);
    categories_->updateScrollBar(int(tiles->height()) + 10);
    categories_->setY(kShelfHead);

    const StyListboxItems sty{.fCombineItems = true,
                              .fIncludeAddToCart = true,
                              .fLineSelection = true,
                              .fShowOwnedIndicator = true,
                              .fIncludeTryOnTakeOff = true,
                              .colorBackground = 0x2B1C52,
                              .fMarketplace = kstore.fMarketplace,
                              .fAddToWishlistButton = !kstore.kgift && !kstore.fMarketplace,
                              .kpriceToShow = Kprice::Buy,
                              .fSingleColumnPricing = true};
    list_ = make<ListboxItems>(sty, player, width, height - kShelfHead, std::move(owned));
    list_->setY(kShelfHead);
    if (kstore.kgift) list_->stButtonAdd = LS("profile.send_gift.button_buy");
    for (const char* type : {EventAddToCart::EVENT, EventTryOnTakeOff::EVENT}) {
        list_->addEventListener(type, {this, [this](Event& event) { dispatchEvent(*event.clone()); }});
    }
    showCategory(roots_.front()->fHasChildren() ? roots_.front()->rgcatgChild.front() : roots_.front());
}

void SpriteShop::showAgain() {
    goods_ = make<StoreItems>(player_->getBodyType(), kstore_);
    goods_->addEventListener(StoreItems::RECEIVED, {this, &SpriteShop::showGoods});
    fShown_ = false;
    if (catg_) showGoods();
}

static Ref<DisplayObject> headline(const FString& text) {
    return TextHelper::buildDialogText(text, TextHelper::setFormat(18, "FFF_LT65Bold", 0xFFF4DF));
}

void SpriteShop::showCategories() {
    catg_ = nullptr;
    list_->removeFromParent();
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    head_->removeChildren();
    head_->addChild(headline(LS("store.filter_category.show2")))->setPosition(8, 6);
    addChild(categories_);
}

void SpriteShop::showCategory(const Ref<Catg>& catg) {
    if (!catg) return;
    catg_ = catg;
    fShown_ = false;
    categories_->removeFromParent();
    head_->removeChildren();
    auto back = head_->addChild(make<SpriteButtonText>(Kbutton::SmallLowerCase(), LS("store.filter_category.show2"),
                                                       Btncontrol::Function(this, &SpriteShop::showCategories), 70));
    back->setName("allCategories");
    back->setPosition(4, 6);
    const FString name = catg->fNewCategory ? FString(LS("store.shop_category_new.new")) : catg->stLabel;
    head_->addChild(headline(name))->setPosition(back->width() + 16, 6);
    list_->removeAllItems();
    addChild(list_);
    showGoods();
}

void SpriteShop::showGoods() {
    if (!catg_ || fShown_) return;
    const std::optional<Item::List> goods = goods_->itemsOf(*catg_);
    if (note_) std::exchange(note_, nullptr)->removeFromParent();
    fShown_ = goods.has_value();
    if (goods && !goods->empty()) return list_->showItems(Itg::rgitgBuild(*goods, kstore_.fMarketplace));
    note_ = addChild(TextHelper::buildCenteredLabel(TextHelper::setFormat(16, "FFF_LT55", 0xFFF4DF),
                                                    LS(goods ? "store.empty" : "dialog.loading_text"), width_));
    note_->setPosition(0, 120);
}

}  // namespace zantalia
