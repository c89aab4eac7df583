// Rare things that a player has got since his bag was last looked through go into it by themselves.
#include "client/core/time/Delayer.h"
#include "client/model/CacheCart.h"
#include "client/model/CacheInventory.h"
#include "client/model/ItemList.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/profile/SpriteContents.h"
#include "client/protocol/Deeds.h"

namespace zantalia {

// On a slow line the list of his things takes seconds: first comes what he has opened, and "My things" has it itself.
void Profile::lookForRareThings() {
    constexpr double kNotYet = 3000;
    const auto look = [this] {
        if (!stage() || (contents_ && contents_->findPage("inventory"))) return;
        const auto onThings = [this](ParamsInventory* own) {
            if (own) onReceivedInventory(*own->rgitem);
        };
        inventory_->requestInventory(Kinventory::Personal, false, useridMe_, {this, onThings});
    };
    Delayer::call(kNotYet, {this, look});
}

// Without knowing what is in the bag already, everything would go in twice.
void Profile::onReceivedInventory(ItemList& items) {
    CacheCart::ensureCart(
        Kcart::BragBag, useridMe_,
        {this,
         [this, items = Ref<ItemList>(&items)](ParamsEnsureCart* cart) {
             if (cart && cart->kserror.fSuccess()) fillBragBag(*items, cart->rgitem);
         }},
        false);
}

void Profile::fillBragBag(const ItemList& items, const Item::List& bag) {
    const bool fSignedOut = !Pcache::playerMe();
    if (fSignedOut || rankLastRecorded == -1 || UIFlag::DisableBragBagAutoPopulate.fEnabled()) return;
    int highest = rankLastRecorded;
    Item::List added;
    for (const Ref<Item>& item : items.items()) {
        if (int(bag.size() + added.size()) >= Kcart::BragBag.citemMax()) break;
        const auto fIn = [&](const Item::List& list) {
            return ItemList::findFirstIndexById(list, item->getItemID()) >= 0;
        };
        const bool fNew = item->getRank() > rankLastRecorded && item->isRare() && !item->isStackable();
        if (fNew && !fIn(bag) && !fIn(added)) added.push_back(item);
        highest = std::max(highest, item->getRank());
    }
    // The player's bag may stand open.
    const auto lookAnew = [](ParamsAddToCart*) { Deeds::answered().notifyObservers(); };
    if (!added.empty()) CacheCart::addItems(Kcart::BragBag, added, {this, lookAnew});
    if (highest == rankLastRecorded) return;
    rankLastRecorded = highest;
    handler_->recordLastItemRank();
}

}  // namespace zantalia
