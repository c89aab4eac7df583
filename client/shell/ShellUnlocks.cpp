// Places that an item opens: what the player owns is used, what he lacks is offered.
#include "client/core/time/Delayer.h"
#include "client/model/Item.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/SmallShop.h"
#include "client/shellui/ShellMessageBox.h"

namespace zantalia {

using runtime::Event;
using runtime::make;

static constexpr double kDoorOpensAfter = 2000;

static std::string nameOfLocked(const Place& place) {
    std::string name = place.getDisplayName().toString();
    return name.empty() && place.getParent() ? place.getParent()->getDisplayName().toString() : name;
}

void Shell::onReceivedUnlockedPlaces() {
    if (!pendingPlaceRequest_) return;
    Place* place = pendingPlaceRequest_->getPlaceObject();
    if (!place) return pendingPlaceRequest_.reset();
    if (!place->isLocked()) {
        gotoPlayerLocation(PlayerLocation(*pendingPlaceRequest_));
    } else if (place->getLock() || place->getUnlockItemID() == 0) {
        pendingPlaceRequest_.reset();
        std::string name = nameOfLocked(*place);
        showPopup(LS("shell.place.lockedtitle", name), LS("shell.place.locked", place->getUnlockLevel(), name));
    } else {
        msgHandler_->getUnlockItemsInInventory();
    }
}

// One item for each place that is still closed, in the order in which places open.
bool Shell::unlockWithOwnedItems(const std::vector<Ref<Item>>& items, int upTo) {
    bool fUnlocked = false;
    for (int unlockID = 1; unlockID <= upTo; ++unlockID) {
        Place* place = Places::getPlaceByUnlockID(unlockID);
        if (!place || !place->isLocked()) continue;
        auto item = std::ranges::find(items, place->getUnlockItemID(), &Item::getItemID);
        if (item == items.end()) continue;
        if (!msgHandler_->useItem(**item)) break;
        place->lock(false, true);
        fUnlocked = true;
    }
    return fUnlocked;
}

void Shell::onReceivedUnlockItemsOwned(const std::vector<Ref<Item>>& items) {
    if (!pendingPlaceRequest_) return;
    PlayerLocation wish = *std::exchange(pendingPlaceRequest_, std::nullopt);
    Ref<Place> place(wish.getPlaceObject());
    if (!place) return;
    if (unlockWithOwnedItems(items, place->getUnlockID()) && !place->isLocked()) {
        gotoPlayerLocation(wish);
        return;
    }
    for (int unlockID = 1; unlockID < place->getUnlockID(); ++unlockID) {
        Place* earlier = Places::getPlaceByUnlockID(unlockID);
        if (earlier && earlier->isLocked() && earlier->getUnlockItemID() != 0) return offerUnlockItem(*earlier, wish);
    }
    offerUnlockItem(*place, wish);
}

void Shell::offerUnlockItem(Place& place, const PlayerLocation& wish) {
    auto offer = [this, door = Ref<Place>(&place), wish](ParamsGetItemInfo* params) {
        const Ref<Item> item = params ? params->item() : nullptr;
        const LString title = LS("shell.place.lockedtitle", nameOfLocked(*door));
        if (!item || !item->isForSale()) {
            showPopup(title, LS("shell.place.lock.comingsoon", item ? item->getName() : "Crystal"));
            return;
        }
        const DialogBase2::Dlbs buttons = {
            make<Dlb>(LS("shell.place.unlock.upsell"), Dlb::Function(this, [this] { showDialog("paymentUpsell"); })),
            make<Dlb>(
                LS("shell.place.unlock.buy"),
                Dlb::Function(this, [this, item, door, wish] { buyUnlockItem(*item, door, wish); }), true, -1, true),
            DialogBase2::createDlbClose()};
        make<DialogMessageBox>(title, LS("shell.place.lock.buy2", item->getName()), buttons, 360)->showModal();
    };
    Mcache::getItemInfo({place.getUnlockItemID()}, {this, offer});
}

void Shell::buyUnlockItem(const Item& item, const Ref<Place>& door, const PlayerLocation& wish) {
    const auto bought = [this, door, wish](const Ref<Item>& key) {
        if (key->getRank() > 0) openDoor(*key, door, wish);
    };
    SmallShop::open({"key", getMe(), {item.getItemID()}, {this, bought}, LS("shell.place.lock.buytitle")});
}

void Shell::openDoor(const Item& key, const Ref<Place>& door, const PlayerLocation& wish) {
    if (!msgHandler_->useItem(key)) return;
    auto box = make<DialogMessageBox>(LS("shell.place.lock.activating"), FS(""), DialogBase2::Dlbs());
    box->showModal();
    Delayer::call(kDoorOpensAfter, {this, [this, box, door, wish] {
                                        box->close();
                                        door->lock(false, true);
                                        gotoPlayerLocation(wish);
                                    }});
}

}  // namespace zantalia
