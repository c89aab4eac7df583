#include "client/inventory/list/ListboxItems.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/inventory/list/Itemmetrics.h"
#include "client/inventory/list/LazyimgItem.h"
#include "client/inventory/list/TweenerItemDelete.h"
#include "client/model/CacheCart.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/ui/ScrollIn.h"

namespace zantalia {

using namespace runtime;

ListboxItems::ListboxItems(StyListboxItems sty, Ref<Player> player, int width, int height, OwnedTest fItemOwned,
                           bool fHideScrollbar)
    : sty_(std::move(sty)),
      player_(std::move(player)),
      fItemOwned_(std::move(fItemOwned)),
      qloadmgr_(make<Qloadmgr>(10)) {
    if (sty_.fShowOwnedIndicator && !fItemOwned_) {
        throw std::logic_error("Invalid fShowOwnedIndicator and functionFItemOwnedGet");
    }
    SpriteListboxLazy::Options options{
        .cimageToStore = 100,
        .colorBackground = sty_.colorBackground,
        .alphaBackground = sty_.fShowBackground ? 1.0 : 0.0};
    if (!sty_.classDisplayObjectScrollGutter.empty()) {
        options.dobScrollGutter = ArtLibrary::create(sty_.classDisplayObjectScrollGutter);
    }
    listbox_ = addChild(make<SpriteListboxLazy>(width, height, std::move(options)));
    if (fHideScrollbar) listbox_->setFShowScrollbar(false);
    if (sty_.fEntriesAreUnique) cache_ = make<DictionaryItemDobCache>();
    listbox_->listen(EventLazyimgSelectionChanged::EVENT, this, &ListboxItems::onSelectionChanged);
    listbox_->listen(CONTENTS_CHANGED, this, &ListboxItems::onContentsChanged);
    // In another language all of them have other names.
    GlobalStringResources::bundleGlobal()->listen("complete", this, [this] {
        for (const Ref<Lazyimg>& entry : listbox_->rglazyimg()) listbox_->refresh(*entry);
    });
    // Nobody wishes for a thing twice.
    if (sty_.fAddToWishlistButton) CacheCart::ensureCart(Kcart::Wishlist, Pcache::useridMe(), nullptr, false);
}

Ref<ListboxItems> ListboxItems::createSingleItemDisplay(const Ref<Player>& player, const Ref<Item>& item, int width,
                                                        Kprice kpriceToShow, bool fMarketplace, bool fShowDetails) {
    const int height = (item->isFurniture() ? 100 : 60) + (fShowDetails ? 20 : 0);
    auto list = make<ListboxItems>(
        StyListboxItems{
            .fMarketplace = fMarketplace,
            .fShowBackground = false,
            .kpriceToShow = kpriceToShow,
            .fAlwaysShowItemDetails = fShowDetails,
            .fSmallPictures = true},
        player, width + 18, height, nullptr, true);
    list->addItem(item);
    list->setMouseEnabled(false);
    list->setMouseChildren(false);
    return list;
}

void ListboxItems::resize(int width, int height) {
    width = width < 0 ? listbox_->getDxWidthOuter() : width;
    height = height < 0 ? listbox_->getDyHeightOuter() : height;
    listbox_->resize(width, height);
    setScrollRect(Rect{0, 0, double(width), double(height)});
}

void ListboxItems::scrollIn(int duration, int delay) {
    if (scrollIn_) scrollIn_->stop();
    scrollIn_ = zantalia::scrollIn(*listbox_->scroller(), duration, delay);
}

// --- content ---

void ListboxItems::showItems(const Itg::List& rgitg) {
    std::vector<ItemLooks> entries;
    for (const Ref<Itg>& itg : rgitg) {
        const bool fCoin = itg->rgitemCoin && !itg->rgitemCoin->empty();
        const Item::List gems = itg->rgitemGem.value_or(Item::List{});
        if (itg->fEmpty()) continue;
        entries.push_back(fCoin ? ItemLooks{*itg->rgitemCoin, gems} : ItemLooks{gems});
    }
    showLooks(entries);
}

void ListboxItems::showLooks(const std::vector<ItemLooks>& things) {
    qloadmgr_->cancelAll();
    const Ref<Item> open = getSelectedItem();
    wearing_.clear();
    const auto isAnyFor = [&](auto currency) {
        return std::ranges::any_of(
            things, [&](const ItemLooks& looks) { return bool((looks.*currency)(looks.rgitem.front())); });
    };
    fBothCurrencies_ = isAnyFor(&ItemLooks::itemCoin) && isAnyFor(&ItemLooks::itemGem);
    listbox_->showAnew(makeEntries(things, open.get()));
}

void ListboxItems::refuseIfCombining(const char* operation) const {
    if (!sty_.fCombineItems) return;
    throw std::logic_error(std::string(operation) + " is not supported when fCombineItemsWithSameName is true");
}

void ListboxItems::addRange(const Item::List& rgitem) {
    refuseIfCombining("addItem");
    std::vector<ItemLooks> entries;
    for (const Ref<Item>& item : rgitem) entries.push_back({{item}});
    listbox_->addRange(makeEntries(entries, nullptr));
}

// A look that `open` shows stays chosen.
SpriteListboxLazy::Cells ListboxItems::makeEntries(const std::vector<ItemLooks>& entries, const Item* open) {
    const auto same = [open](const Ref<Item>& item) {
        return open && item->getItemID() == open->getItemID() && item->getRank() == open->getRank();
    };
    SpriteListboxLazy::Cells cells;
    for (const ItemLooks& looks : entries) {
        const Ref<LazyimgItem> entry = makeEntry(looks);
        const Item& first = *entry->rgitem.front();
        // What several people sell is one entry, whoever asks least.
        const bool fOffers = sty_.fCombineItems && first.marketpost;
        const int which = fOffers ? first.marketpost->ksaletype->dbvalue() : first.getRank();
        entry->id = std::to_string(first.getItemID()) + "." + std::to_string(which);
        const auto chosen = std::ranges::find_if(entry->rgitem, same);
        if (chosen != entry->rgitem.end()) entry->itemSelected = *chosen;
        if (entry->itemSelected->isWorn()) wearing_.push_back(entry);
        cells.push_back(entry);
    }
    return cells;
}

Ref<LazyimgItem> ListboxItems::makeEntry(ItemLooks looks) {
    const int height = Itemmetrics::of(*looks.rgitem.front(), sty_.fSmallPictures).dyLineItemHeight;
    return make<LazyimgItem>(
        std::move(looks), listbox_->dxWidthInner(), height + Itemmetrics::dyGap,
        [this](LazyimgItem& entry) { return buildCell(entry); },
        [this](LazyimgItem& entry, SpriteItem& cell) { releaseCell(entry, cell); });
}

Ref<LazyimgItem> ListboxItems::find(const Test& test) const {
    for (const Ref<Lazyimg>& cell : listbox_->rglazyimg()) {
        auto* entry = static_cast<LazyimgItem*>(cell.get());
        if (test(*entry)) return entry;
    }
    return nullptr;
}

void ListboxItems::updateItem(const Item& item) {
    refuseIfCombining("updateItem");
    const auto entry = find([&](const LazyimgItem& one) { return one.itemSelected.get() == &item; });
    if (entry) listbox_->refresh(*entry);
}

void ListboxItems::removeItem(const Item& item) {
    refuseIfCombining("removeItem");
    remove(find([&](const LazyimgItem& one) { return one.itemSelected.get() == &item; }));
}

void ListboxItems::removeItemGroup(const Item& item) {
    remove(find([&](const LazyimgItem& one) { return one.fHolds(item); }));
}

void ListboxItems::remove(const Ref<LazyimgItem>& entry) {
    if (!entry) return;
    std::erase(wearing_, entry);
    listbox_->remove(entry);
}

void ListboxItems::removeAllItems() {
    wearing_.clear();
    listbox_->removeAll();
    showFew();  // also where nothing was before
}

Item::List ListboxItems::getSelectedItems() const {
    Item::List shown;
    for (const Ref<Lazyimg>& cell : listbox_->rglazyimg()) {
        const auto& entry = static_cast<LazyimgItem&>(*cell);
        if (!entry.fLeaves) shown.push_back(entry.itemSelected);
    }
    return shown;
}

Item::List ListboxItems::getItems() const {
    Item::List all;
    for (const Ref<Lazyimg>& cell : listbox_->rglazyimg()) {
        const Item::List& looks = static_cast<LazyimgItem&>(*cell).rgitem;
        all.insert(all.end(), looks.begin(), looks.end());
    }
    return all;
}

// --- cells ---

Ref<SpriteItem> ListboxItems::buildCell(LazyimgItem& entry) {
    const Ref<DisplayObject> held = cache_ ? cache_->get(entry.itemSelected->getItemID()) : nullptr;
    StyListboxItems sty = sty_;
    if (fBothCurrencies_) sty.fSingleColumnPricing = false;  // prices stand below each other
    auto cell = make<SpriteItem>(SpriteItem::Content{
        .sty = std::move(sty),
        .player = player_,
        .looks = entry,
        .dobItem = held,
        .itemToShow = entry.itemSelected,
        .width = listbox_->dxWidthInner(),
        .cache = cache_,
        .fItemOwned = fItemOwned_,
        .buttonAdd = buttonAdd,
        .note = note,
        .fSelected = entry.fSelected()});
    cell->lazyimg = &entry;
    setListening(*cell, true);
    const bool fOpen = entry.fSelected() || sty_.fAlwaysShowItemDetails;
    entry.setDyHeight(fOpen ? cell->dyHeight() + Itemmetrics::dyGap : entry.dyHeightNonSelected);
    if (held && cell->itemSelected() == entry.itemSelected) return cell;
    entry.itemSelected = cell->itemSelected();
    entry.qloaderMainIcon = qloadmgr_->add(
        make<QloaderAsset>(entry.itemSelected->getStoreImageURL()), {&entry, &LazyimgItem::onMainIconLoaded});
    return cell;
}

void ListboxItems::releaseCell(LazyimgItem& entry, SpriteItem& cell) {
    setListening(cell, false);
    cell.lazyimg = nullptr;
    if (const auto loading = std::exchange(entry.qloaderMainIcon, nullptr)) loading->cancel();
}

void ListboxItems::setListening(SpriteItem& cell, bool fListen) {
    const Listener passUp(this, &ListboxItems::passUp), fadeOut(this, &ListboxItems::fadeOut);
    const auto on = [&](bool fWanted, const char* type, const Listener& listener) {
        if (!fListen) return cell.removeEventListener(type, listener);
        if (fWanted) cell.addEventListener(type, listener);
    };
    on(sty_.fIncludeAddToCart, EventAddToCart::EVENT, passUp);
    on(sty_.fIncludeTryOnTakeOff, EventTryOnTakeOff::EVENT, {this, &ListboxItems::onTryOnTakeOff});
    on(sty_.fIncludeDeleteItem, SpriteItem::DELETE_CLICK, fadeOut);
    on(sty_.fRemoveWishlistButton || sty_.fRemoveBragButton, SpriteItem::REMOVE_FROM_SPECIAL_LIST, fadeOut);
    on(sty_.fShowExecute, EventItemExecute::EVENT, passUp);
    on(sty_.fShowEvolveButton, EventItemDoEvolve::EVENT, passUp);
    on(sty_.fShowSellButton, EventItemSell::EVENT, passUp);
    on(cell.fInMarket(), EventCancelMarket::CANCEL, passUp);
    on(sty_.fEnableDragAndDrop, EventItemDrag::EVENT, passUp);
    on(sty_.fEnableDragAndDrop, EventItemDrop::EVENT, passUp);
    on(true, SpriteItem::EXPANDER_RESIZED, {this, &ListboxItems::onCellResized});
}

void ListboxItems::onCellResized(Event& event) {
    auto* cell = event.targetAs<SpriteItem>();
    LazyimgItem* entry = cell->lazyimg.get();
    if (!entry) return;
    entry->setDyHeight(cell->dyHeight() + Itemmetrics::dyGap);
    listbox_->ensureVisible(entry);
}

void ListboxItems::onContentsChanged(Event& event) {
    showFew();
    passUp(event);
}

void ListboxItems::showFew() {
    constexpr double kMargin = 20;
    if (!sty_.fShowBackground) return;
    const Ref<LazyimgItem> first = find([](const LazyimgItem&) { return true; });
    if (!first && !few_) return;  // it isn't known yet what will be there
    const std::string art = first && first->itemSelected->isFurniture() ? "Goods_FewForHome" : "Goods_Few";
    if (!few_ || (first && few_->name() != art)) {
        if (few_) few_->removeFromParent();
        few_ = listbox_->addChildAt(ArtLibrary::create(art), 0);
        few_->setName(art);
    }
    const double across = listbox_->dxWidthInner() - few_->width(),
                 top = listbox_->getDyHeightOuter() - few_->height() - kMargin;
    few_->setVisible(across > 0 && top - kMargin > listbox_->duContent());
    few_->setPosition(across / 2, top);
}

void ListboxItems::fadeOut(Event& event) {
    const Ref<SpriteItem> cell(event.targetAs<SpriteItem>());
    if (LazyimgItem* entry = cell->lazyimg.get()) entry->fLeaves = true;
    auto fade = make<TweenerItemDelete>(cell);
    fade->listen(EventTweenItemDeleteFinished::EVENT, this, [this](EventTweenItemDeleteFinished& over) {
        onFadedOut(*over.spriteItem);
    });
    fade->start();
}

void ListboxItems::onFadedOut(SpriteItem& cell) {
    const auto entry = find([&](const LazyimgItem& one) { return one.fHolds(*cell.itemSelected()); });
    remove(entry);
    onItemDeleted(cell.itemSelected());
    dispatchEvent(Event(EVENT_SELECTION_CHANGED));
}

// --- selection ---

Ref<Item> ListboxItems::getSelectedItem() const {
    const auto entry = listbox_->lazyimgSelected();
    return entry ? static_cast<LazyimgItem&>(*entry).itemSelected : nullptr;
}

void ListboxItems::selectItem(const Item* item) {
    if (!item) return listbox_->setLazyimgSelected(nullptr);
    const auto entry = find([&](const LazyimgItem& one) { return one.fHolds(*item); });
    if (entry) listbox_->setLazyimgSelected(entry);
}

void ListboxItems::onSelectionChanged(EventLazyimgSelectionChanged& event) {
    // One out of view has no cell that would tell its new height.
    if (auto* old = static_cast<LazyimgItem*>(event.lazyimgOld.get()); old && !old->cell()) {
        old->setDyHeight(old->dyHeightNonSelected);
    }
    dispatchEvent(Event(EVENT_SELECTION_CHANGED));
    auto* entry = static_cast<LazyimgItem*>(event.lazyimgNew.get());
    if (entry) {
        listbox_->ensureVisible(entry);
        if ((sty_.fIncludeAddToCart || sty_.fLineSelection) && !entry->itemSelected->isWorn()) {
            dispatchEvent(EventTryOnTakeOff(entry->itemSelected, entry->itemSelectedTwin(), true));
            entry->updateWearingIndicator();
        }
    }
    updateWearingIndicators(false);
}

// --- marks ---

void ListboxItems::onTryOnTakeOff(EventTryOnTakeOff& event) {
    passUp(event);
    auto* cell = event.targetAs<SpriteItem>();
    const Ref<LazyimgItem> entry = cell ? cell->lazyimg.lock() : nullptr;
    if (event.fTryOn && entry && !std::ranges::count(wearing_, entry)) wearing_.push_back(entry);
    updateWearingIndicators(false);
}

void ListboxItems::updateWearingIndicators(bool fCheckForNewWearing) {
    std::vector<Ref<LazyimgItem>> changed;
    std::erase_if(wearing_, [&](const Ref<LazyimgItem>& entry) {
        if (entry->itemSelected->isWorn()) return false;
        changed.push_back(entry);
        return true;
    });
    if (fCheckForNewWearing) {
        for (const Ref<Lazyimg>& cell : listbox_->rglazyimg()) {
            Ref<LazyimgItem> entry(static_cast<LazyimgItem*>(cell.get()));
            if (!entry->itemSelected->isWorn() || std::ranges::count(wearing_, entry)) continue;
            wearing_.push_back(entry);
            changed.push_back(entry);
        }
    }
    for (const Ref<LazyimgItem>& entry : changed) entry->updateWearingIndicator();
}

void ListboxItems::updateOwnedIndicators() {
    for (const Ref<Lazyimg>& cell : listbox_->rglazyimg()) static_cast<LazyimgItem&>(*cell).updateOwnedIndicator();
}

}  // namespace zantalia
