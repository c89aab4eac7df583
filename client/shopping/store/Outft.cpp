#include "client/shopping/store/Outft.h"

#include "client/avatar/ClothingManager.h"
#include "client/avatar/OutfitRequests.h"
#include "client/avatar/Person.h"
#include "client/core/time/Delayer.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/model/Mcache.h"
#include "client/model/Player.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/shopping/Buyer.h"
#include "client/ui/WaitBox.h"

namespace zantalia {

// --- for a look ---

void Outft::tryOnItem(const Ref<Item>& item, const Function& onFinished) {
    ClothingManager* clothes = figure_();
    if (!clothes || (item->isClothingSetBox() && !SpriteItem::fCanWearClothingSetBoxes())) {
        return Delayer::nextFrame(onFinished);
    }
    if (!item->isClothingSetBox()) {
        if (!item->isWorn()) clothes->wearItem(item, false, true);
        return Delayer::nextFrame(onFinished);
    }
    const int box = item->getItemID();
    const auto known = mpitemSetBox_rgitem_.find(box);
    if (known != mpitemSetBox_rgitem_.end()) {
        wearSetBox(known->second);
        return Delayer::nextFrame(onFinished);
    }
    Mcache::getItemInfo(item->getClothingSetBoxItemids(),
                        {this, [this, box, onFinished](ParamsGetItemInfo* info) {
                             for (const auto& one : info ? info->rgitem : Item::List()) {
                                 if (one) mpitemSetBox_rgitem_[box].push_back(one->clone());
                             }
                             wearSetBox(mpitemSetBox_rgitem_[box]);
                             Delayer::nextFrame(onFinished);
                         }});
}

void Outft::wearSetBox(const Item::List& items) {
    ClothingManager* clothes = figure_();
    if (!clothes) return;
    clothes->removeOutfit(true, true);
    clothes->wearItems(items, false, true);
}

void Outft::removeItem(const Ref<Item>& item) {
    ClothingManager* clothes = figure_();
    if (!clothes) return;
    if (item->isClothingSetBox()) return wearOldOutfit();
    const ClothingItem* record = clothes->getClothingItemForItem(*item);
    if (record && record->isWorn()) return clothes->removeItem(item, true, true);
    clothes->remove(item->url_, item->getLocation(), true, true);  // he wears a copy of his own
}

void Outft::wearOldOutfit() {
    if (ClothingManager* clothes = figure_()) clothes->wearClothesFromServer();
}

void Outft::wearOnlyUnderwear(const std::string& type) {
    if (ClothingManager* clothes = figure_()) clothes->wearUnderwear(type);
}

std::vector<Ref<ClothingItem>> Outft::getRgciTryingOn() const {
    ClothingManager* clothes = figure_();
    return clothes ? clothes->getTryOnClothes() : std::vector<Ref<ClothingItem>>();
}

bool Outft::isTryingOn(const Item& item) const {
    ClothingManager* clothes = figure_();
    return clothes && clothes->isWearing(item.url_);
}

// --- for good ---

// What lay at its place goes into the wardrobe.
void Outft::wearItem(ClothingManager& clothes, const Ref<Item>& item) {
    if (!item->canWear(player_.getBodyType())) return;
    for (const Ref<Item>& owned : rgitemInventory_) {
        const bool fThere = owned->isWorn() && !owned->isSkin() && owned->getLocation() == item->getLocation();
        if (fThere) owned->setStatus(Item::kStatusCarried);
    }
    clothes.wearItem(item);
    if (ClothingItem* record = clothes.getClothingItemForItem(*item)) record->setRank(item->getRank());
    item->setStatus(Item::kStatusWorn);
}

// A skirt in place of her dress would send her out in her underwear: it goes into the wardrobe itself.
void Outft::wearBought(const Item::List& items) {
    ClothingManager* clothes = figure_();
    if (!clothes) return;
    wearOldOutfit();
    const bool fDressed = clothes->isDressed();
    for (const Ref<Item>& item : items) wearItem(*clothes, item);
    if (fDressed && !clothes->isDressed()) return wearOldOutfit();
    clothes->updateDefaultOutfit();
    ClientSocket::info().keep(MsgTag::kTagMessageUpdateClothes, changesToSave(*clothes, player_.getUserID()));
    clothes->person().saveImageToServer();
}

// --- what he owns ---

void Outft::followInventory(Kinventory kinventory, const Function& onReceived) {
    kinventory_ = kinventory;
    const auto ask = [=, this] { requestInventory(onReceived); };
    CacheInventory::changed().registerObserver({this, ask});
    ClientSocket::addLostListener({this, [ask](const std::string& type) {
                                       if (type == ClientSocket::kTypeInfo) ask();  // the news of a purchase, too
                                   }});
    ask();
}

void Outft::requestInventory(const Function& onReceived) {
    cache_->requestInventory(kinventory_, false, player_.getUserID(), {this, [=, this](ParamsInventory* params) {
                                                                           if (!params) return;
                                                                           takeInventory(*params);
                                                                           onReceived();
                                                                       }});
}

void Outft::lookAnew(const Function& onSeen) {
    cache_->requestInventory(
        kinventory_, false, player_.getUserID(),
        WaitBox::until<ParamsInventory>({this, [=, this](ParamsInventory& inventory) {
                                             takeInventory(inventory);
                                             onSeen();
                                         }}));
}

void Outft::takeInventory(const ParamsInventory& inventory) {
    rgitemInventory_ = inventory.rgitem->items();
    invcap_ = inventory.invcap;
    mpitemid_citemInventory_.clear();
    for (const Ref<Item>& item : rgitemInventory_) {
        if (item->isClothes() || item->isFurniture()) setItemOwned(*item, true);
    }
}

bool Outft::hasSame(const Item& item) const { return isAmong(rgitemInventory_, item); }

void Outft::setItemOwned(const Item& item, bool fOwned) {
    int& count = mpitemid_citemInventory_[item.getItemID()];
    count += fOwned ? 1 : -1;
    if (count <= 0) mpitemid_citemInventory_.erase(item.getItemID());
}

}  // namespace zantalia
