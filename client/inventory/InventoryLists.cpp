// An inventory's things: asking for them, sorting them into categories, and keeping step with what happens to them.
#include "client/avatar/ClothingManager.h"
#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/inventory/InventoryEvents.h"
#include "client/inventory/Kitemsort.h"
#include "client/inventory/SpriteInventory2.h"
#include "client/inventory/SpriteInventoryItems2.h"
#include "client/inventory/boxes/BoxDialogs.h"
#include "client/inventory/boxes/DialogMysteryBoxExecuteConfirmation.h"
#include "client/inventory/outfits/HelperSetBox.h"
#include "client/inventory/outfits/KeptOutfits.h"
#include "client/model/CacheEvolveItems.h"
#include "client/model/ItemEvents.h"
#include "client/model/Player.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// The longest list of each kind since the player came.
static std::map<Kinventory, int>& longestLists() {
    static std::map<Kinventory, int> seen;
    return seen;
}
static int& longestSeen(Kinventory kinventory) { return longestLists()[kinventory]; }
static const PlayerReset::Entry kForgetLengths([] { longestLists().clear(); });

int SpriteInventory2::citemMaxSeen() const { return longestSeen(options_.kinventory); }

// --- asking ---

void SpriteInventory2::setDirty() {
    if (stage()) return requestInventory();
    fDirty_ = true;
}

void SpriteInventory2::requestInventory() {
    fDirty_ = fRequestingInventory_;  // the list on its way may be older than what has changed
    if (std::exchange(fRequestingInventory_, true)) return;
    answersDue_ = 2;
    received_ = nullptr;
    CacheEvolveItems::getNewTransmutationsReady({this, [this](ParamsGetNewTransmutationsReady*) { joinAnswers(); }});
    cache_->requestInventory(
        options_.kinventory, false, options_.player->getUserID(),
        {this, [this](ParamsInventory* params) {
             received_ = params;
             joinAnswers();
         }});
}

void SpriteInventory2::joinAnswers() {
    if (--answersDue_ == 0) onReceivedInventory(received_.get());
}

void SpriteInventory2::onReceivedInventory(ParamsInventory* params) {
    const Ref<ParamsInventory> keep = std::exchange(received_, nullptr);
    fRequestingInventory_ = false;
    fDirty_ = fDirty_ || !params;  // the connection was lost
    if (!params) return;
    if (fDirty_ && itemlist && stage()) return requestInventory();  // or what he has sold would come back
    updateInventoryCap(params->invcap);
    keepChoices(*params->rgitem);
    if (heard_ && ItemList::fSame(heard_->items(), params->rgitem->items())) return;
    updateItems(params->rgitem, false);
    heard_ = params->rgitem;
    options_.onUpdateInventory(*params->rgitem);
    dispatchEvent(Event("change"));  // what is worn may be something else
    if (stage()) navigate(npath_);
}

// What he tries on right now, nobody else knows yet.
void SpriteInventory2::keepChoices(const ItemList& fresh) const {
    if (!itemlist) return;
    for (const Ref<Item>& item : itemlist->items()) {
        const Ref<Item> now = item->hasStatusChanged() ? ItemList::findByRank(fresh.items(), item->getRank()) : nullptr;
        if (!now) continue;
        now->setStatus(item->getOriginalStatus());
        item->isWorn() ? now->wearItem() : now->carryItem();
    }
}

// --- sorting ---

void SpriteInventory2::updateItems(const Ref<ItemList>& items, bool fNavigate) {
    heard_ = nullptr;
    const bool fPersonal = options_.kinventory == Kinventory::Personal;
    takeOffLost(items->items());
    items_.clear();
    rgitemNew_.clear();
    running_.clear();
    for (const Kcatbucket* one : Kcatbucket::rgkcatbucket()) {
        if (one != &Kcatbucket::Quicklist) bucket(*one);
    }
    itemlist = make<ItemList>();
    for (const Ref<Item>& item : items->items()) {
        // Charms can be taken off here.
        const bool fTimed = item->isWorn() && item->durationInSeconds_ > 0 && !item->isTotem();
        if (fTimed && item->isClothes()) running_.push_back(item);
        if (!selectCategory_->getSubtypeForItem(*item) || (fPersonal && (fTimed || item->isBadge()))) continue;
        itemlist->addItem(item);
        if (CacheInventory::fItemPartOfVisibleInventory(options_.kinventory, *item)) sortIn(item);
    }
    sortNew();
    if (options_.clothingmanager) options_.clothingmanager->setInventory(*itemlist);
    showCounts();
    int& seen = longestSeen(options_.kinventory);
    seen = std::max(seen, itemlist->getNumberItems());
    if (fNavigate) navigate(npath_);
}

// What somebody else has by now. Clothes for a time leave the list when they are put on.
void SpriteInventory2::takeOffLost(const Item::List& now) {
    if (!itemlist || !options_.clothingmanager) return;
    for (const Ref<Item>& item : itemlist->items()) {
        const bool fLasting = item->isClothes() && item->durationInSeconds_ == 0;
        if (fLasting && !ItemList::findByRank(now, item->getRank())) options_.clothingmanager->partWith(item);
    }
}

void SpriteInventory2::sortIn(const Ref<Item>& item) {
    const std::string subtype = *selectCategory_->getSubtypeForItem(*item);
    items_[subtype].push_back(item);
    if (subtype == "msc") return;
    rgitemNew_.push_back(item);
    if (item->isRare()) bucket(Kcatbucket::Rare).push_back(item);
    if (item->getPowerID() > 0) bucket(Kcatbucket::PowerUps).push_back(item);
    if (item->isInMarket()) bucket(Kcatbucket::Marketplace).push_back(item);
    if (std::ranges::count(CacheEvolveItems::getNewTransmutationsInCache(), item->getRank())) {
        bucket(Kcatbucket::NewTransmutations).push_back(item);
    }
}

// What is not sold for long comes first, then what came last.
void SpriteInventory2::sortNew() {
    constexpr std::size_t kMostNew = 24;
    Kitemsort::RankNewestFirst.sortItems(rgitemNew_);
    std::ranges::stable_partition(rgitemNew_, [](const Ref<Item>& item) { return item->storeRotation_ != 0; });
    if (rgitemNew_.size() > kMostNew) rgitemNew_.resize(kMostNew);
}

void SpriteInventory2::showCounts() {
    selectCategory_->updateItemCounts(items_);
    if (std::exchange(fScrollInDue_, false)) scrollIn();
}

void SpriteInventory2::scrollIn() {
    if (itemlist) {
        selectCategory_->scrollIn(1800, 700);
    } else {
        fScrollInDue_ = true;
    }
}

// --- room ---

void SpriteInventory2::updateInventoryCap(const Invcap& invcap) {
    inventoryItems_->invcap = invcap;
    const bool fDazmora = Kworld::current().fDazmora(), fHome = fFurniture(options_.kinventory) && !fDazmora;
    citemMax_ = fHome ? invcap.citemCondoMax : invcap.citemPersonalMax;
    citemUsed_ = fHome ? invcap.citemCondoUsed : invcap.citemPersonalUsed;
    showCapacity();
}

void SpriteInventory2::showCapacity() {
    constexpr int kGap = 8;
    if (Kworld::current().fDazmora()) {  // outfits are counted there
        const auto count = KeptOutfits::of(Koutfit::Clothing, options_.player->getUserID()).outfits().size();
        labelCapacity_->setVisible(!fFurniture(options_.kinventory));
        labelCapacity_->setText(
            count == 1 ? LS("profile.inventory.outfit") : LS("profile.inventory.outfits", int(count)));
    } else {
        const FString left = LS("profile.inventory_remaining", std::max(0, citemMax_ - citemUsed_), citemMax_);
        labelCapacity_->setText(citemMax_ > 0 ? left : FString());  // a clubhouse has none
    }
    labelCapacity_->setScale(1);
    TextHelper::scaleToSize(*labelCapacity_, options_.width - inventoryItems_->endOfOrders() - kGap);
    Layr::alignX(Layr::Right, options_.width, {labelCapacity_});
    Layr::alignY(Layr::Center, labelTitle_, {labelCapacity_});
}

// --- what happens to them ---

void SpriteInventory2::setStatus(Item& item, const std::string& status) {
    item.setStatus(status);
    if (fRequestingInventory_) fDirty_ = true;  // the list on its way may be older
}

void SpriteInventory2::onItemDeleted(EventDeleteItem& event) {
    const Ref<Item> item = event.item;
    if (fRequestingInventory_) fDirty_ = true;
    heard_ = nullptr;
    std::erase(rgitemNew_, item);
    for (auto& [subtype, list] : items_) std::erase(list, item);
    if (itemlist && std::ranges::count(itemlist->items(), item) && !item->isGems()) --citemUsed_;
    showCapacity();
    showCounts();
    if (itemlist) itemlist->removeItem(*item);
    dispatchEvent(*event.clone());
}

void SpriteInventory2::onItemSold(EventItemSold& event) {
    Item::List& offered = bucket(Kcatbucket::Marketplace);
    if (event.ksaletype->fInMarket() && !std::ranges::count(offered, event.item)) {
        offered.push_back(event.item);
        showCounts();
    }
    dispatchEvent(*event.clone());
}

void SpriteInventory2::onCancelMarket(EventCancelMarket& event) {
    if (!event.fSuccess) return;
    std::erase(bucket(Kcatbucket::Marketplace), event.item);
    showCounts();
}

void SpriteInventory2::onItemReplaced(EventItemReplaced& event) {
    const Ref<Item> old = itemlist ? itemlist->findItem(*event.itemToReplace) : nullptr;
    if (!old) return;
    auto items = make<ItemList>(itemlist->items());
    items->removeItem(*old);
    items->addItem(event.itemReplaceWith);
    updateItems(items, false);
}

// Each inventory that is open hears of it: only the one whose thing it was shows what came out.
void SpriteInventory2::onNotification(EventReceivedItemNotification& event) {
    const Ref<Item> used = stage() ? std::exchange(itemLastExecuted_, nullptr) : nullptr;
    if (!used || event.rgitemid.empty()) return setDirty();
    const Callback<void()> reload(this, &SpriteInventory2::setDirty);
    if (event.ktype == EventReceivedItemNotification::KtypeMysteryBoxOpened) {
        const auto dialog = inventoryItems_->dialogMysteryBox.lock();
        if (used->isMysteryBox() && dialog) {
            return dialog->addItem(used, event.rgitemid.front(), reload, options_.player);
        }
        make<DialogMysteryBox>(used, event.rgitemid.front(), reload, options_.player, inventoryItems_)->showModal();
    } else if (event.ktype == EventReceivedItemNotification::KtypeSetBoxOpened) {
        if (Kworld::current().fDazmora() && person_ && options_.clothingmanager) {
            return make<HelperSetBox>(person_, options_.clothingmanager)
                ->wearSetAndSaveOutfitFromSetboxOpen(used->getName(), event, reload);
        }
        make<DialogSetBox>(event.rgitemid, event.rgcitem, reload, options_.player)->showModal();
    } else {
        setDirty();
    }
}

}  // namespace zantalia
