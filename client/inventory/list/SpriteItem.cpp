#include "client/inventory/list/SpriteItem.h"

#include "client/assets/SADLoader.h"
#include "client/inventory/list/Itemmetrics.h"
#include "client/inventory/list/LazyimgItem.h"
#include "client/inventory/list/LibAsset.h"
#include "client/inventory/list/SpriteExpander.h"
#include "client/inventory/list/SpriteItemDetails.h"
#include "client/model/Mys.h"
#include "client/ui/Colors.h"
#include "client/ui/Drag.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static constexpr int kIndent = 2;

SpriteItem::SpriteItem(Content content) : ItemLooks(content.looks), content_(std::move(content)), item_(itemWorn()) {
    if (!item_) item_ = content_.itemToShow ? content_.itemToShow : rgitem.front();
    build();
    if (content_.dobItem) setLoadedMainImage(content_.dobItem);
    if (!content_.sty.fEnableDragAndDrop) return;
    Drag::follow(
        *this, {.begin = {this, &SpriteItem::onDrag}, .end = {this, &SpriteItem::onDrop}, .reach = Drag::kReach});
}

void SpriteItem::build() {
    removeChildren();
    expander_ = nullptr;
    line_ = addChild(make<SpriteItemLine>(content_, item_));
    for (const char* type : {EventItemSell::EVENT, EventCancelMarket::CANCEL, DELETE_CLICK}) {
        line_->listen(type, this, &SpriteItem::passUp);
    }
    height_ = line_->dyHeight();
    const StyListboxItems& sty = content_.sty;
    if (content_.fSelected || sty.fAlwaysShowItemDetails) {
        auto details = make<SpriteItemDetails>(sty, *item_, content_.width - 5, content_.fSelected);
        addChild(details)->setPosition(kIndent, height_);
        height_ += int(details->height());
    }
    graphics().clear();
    if (content_.fSelected) {
        if (!fShut()) addExpander();
        addOutline();
        if (!fShut()) makeCartButtons();
    }
    // All of it takes presses, also where it is empty.
    DrawUtils::fillRect(graphics(), 0, 0, content_.width, height_, 0, 0);
    addVeil();
}

void SpriteItem::addExpander() {
    const StyListboxItems& sty = content_.sty;
    const bool fUses = sty.fShowExecute && item_->isExecutable(),
               fEvolves = sty.fShowEvolveButton && item_->isEvolvingItem();
    if (!sty.fIncludeAddToCart && !fUses && !sty.fShowEquipRemove && !fEvolves) return;
    const int width = content_.width - 5;
    if (sty.fMarketplace) {
        auto offers = addChild(make<SpriteExpanderMarket>(width, rgitem, content_.buttonAdd));
        offers->setPosition(kIndent, height_);
        offers->listen(EventBuyMarketClick::EVENT, this, [this](EventBuyMarketClick& event) {
            dispatchEvent(EventAddToCart(event.item, this, true));
        });
        height_ += offers->dyHeight();
        return;
    }
    using Function = Btncontrol::Function;
    const SpriteExpanderRegular::Actions actions{
        .addCoin = Function(this, [this] { addToCart(true); }),
        .addGem = Function(this, [this] { addToCart(false); }),
        .equip = Function(this, [this] { toggleWearing(item_); }),
        .execute = Function(this, [this] { dispatchEvent(EventItemExecute(item_)); }),
        .evolve = Function(this, [this] { dispatchEvent(EventItemDoEvolve(item_)); })};
    expander_ = addChild(make<SpriteExpanderRegular>(content_, item_, width, actions));
    expander_->setPosition(kIndent, height_);
    expander_->listen(EventItemColorVariationClick::EVENT, this, [this](EventItemColorVariationClick& event) {
        showLook(event.item);
        toggleWearing(event.item);
    });
    height_ += expander_->dyHeight();
    updateWearingIndicator();
}

// The buttons that buy stand below it.
void SpriteItem::addOutline() {
    const int below = expander_ ? expander_->dyButtonsAdd() : 0;
    height_ += 4;
    DrawUtils::fillRoundRect(graphics(), 0, 0, content_.width, height_ - below, Colors::PlumLight, 9);
    addChild(LibAsset::createSelectedItemOutline(content_.width, height_ - below));
}

// What a special shop doesn't sell now can neither be chosen nor bought.
bool SpriteItem::fShut() const {
    const Ref<Mys>& mys = item_->shopFields().mys;
    return content_.sty.fMysteryMart && mys && mys->kmys != Kmys::ForSale;
}

void SpriteItem::addVeil() {
    if (!fShut()) return;
    const bool fSoon = item_->shopFields().mys->kmys == Kmys::ComingSoon;
    auto veil = addChild(make<Sprite>());
    DrawUtils::fillRoundRect(
        veil->graphics(), 0, 0, content_.width, height_, fSoon ? Colors::Ink : Colors::Rose, 9, 0.25);
    setMouseEnabled(false);
    setMouseChildren(false);
}

// --- pictures and looks ---

void SpriteItem::setLoadedMainImage(const Ref<DisplayObject>& picture) {
    if (content_.cache) content_.cache->set(item_->getItemID(), picture);
    const int size = Itemmetrics::of(*rgitem.front(), content_.sty.fSmallPictures).dxdyMainIcon;
    spriteIcon = make<SpriteItemIcon>(picture, size, item_->isWorn(), content_.sty.fShowOwnedIndicator);
    spriteIcon->listen("click", this, &SpriteItem::onIconClick);
    spriteIcon->setButtonMode(content_.fSelected);
    line_->showIcon(spriteIcon);
    updateOwnedIndicator();
}

void SpriteItem::setItemSelected(const Ref<Item>& item) {
    if (item_ == item) return;
    item_ = item;
    if (LazyimgItem* entry = lazyimg.get()) entry->itemSelected = item;
}

// Until its picture is there, it shows that of the look before.
void SpriteItem::showLook(const Ref<Item>& item) {
    if (item_ == item) return;
    const Ref<DisplayObject> before = spriteIcon ? spriteIcon->picture() : nullptr;
    setItemSelected(item);
    const int height = height_;
    build();
    if (height != height_) dispatchEvent(Event(EXPANDER_RESIZED));
    if (auto held = content_.cache ? content_.cache->get(item->getItemID()) : nullptr) return setLoadedMainImage(held);
    if (spriteIcon) line_->showIcon(spriteIcon);
    loading_ = make<SADLoader>();
    loading_->listen("complete", this, [this, item] {
        if (item_ == item && loading_) setLoadedMainImage(std::move(loading_));
    });
    loading_->load(item->getStoreImageURL());
}

// --- marks ---

void SpriteItem::updateWearingIndicator() {
    const bool fWorn = item_->isWorn();
    if (spriteIcon) spriteIcon->setFWearing(fWorn);
    if (!expander_) return;
    // What lies on the market is nobody's to use until it is back.
    for (const auto& button : {expander_->buttonEquip, expander_->buttonExecute, expander_->buttonEvolve}) {
        if (button) button->setFEnabled(!item_->isInMarket());
    }
    if (!expander_->buttonEquip) return;
    const std::string words = item_->isFurniture() ? "store.item_display.furniture." : "store.item_display.button.";
    expander_->buttonEquip->setLabel(LS(words + (fWorn ? "take_off" : "equip")));
}

void SpriteItem::updateOwnedIndicator() {
    if (!spriteIcon || !content_.sty.fShowOwnedIndicator) return;
    // For coins or for gems, it is the same thing.
    const auto fOwned = [&](const Ref<Item>& item) {
        const Ref<Item> twin = itemTwin(*item);
        return content_.fItemOwned(item->getItemID()) || (twin && content_.fItemOwned(twin->getItemID()));
    };
    const bool fAnyLook = content_.sty.fIncludeAddToCart && !content_.fSelected;
    spriteIcon->setFOwned(fOwned(item_) || (fAnyLook && std::ranges::any_of(rgitem, fOwned)));
}

// --- what the player wants ---

void SpriteItem::onIconClick(Event&) {
    // In a closed cell the tap only chooses the entry, which puts it on.
    if (content_.fSelected) toggleWearing(item_);
}

void SpriteItem::toggleWearing(const Ref<Item>& item) {
    if (item->isExecutable() && !(item->isClothingSetBox() && fCanWearClothingSetBoxes())) return;
    dispatchEvent(EventTryOnTakeOff(item, itemTwin(*item), !item->isWorn()));
    updateWearingIndicator();
}

void SpriteItem::addToCart(bool fCoin) {
    const Ref<Item> item = item_->isGems() == fCoin ? itemSelectedTwin() : item_;
    if (item) dispatchEvent(EventAddToCart(item, this, fCoin));
}

void SpriteItem::onDrag() {
    setAlpha(0.5);
    dispatchEvent(EventItemDrag(this));
}

void SpriteItem::onDrop() {
    setAlpha(1);
    dispatchEvent(EventItemDrop(this));
}

}  // namespace zantalia
