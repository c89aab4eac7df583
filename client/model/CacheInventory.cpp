#include "client/model/CacheInventory.h"

#include "client/core/PlayerReset.h"
#include "client/model/MessageHandlerCaches.h"

namespace zantalia {

namespace {

struct InventoryRequest : ServerRequestFor<ParamsInventory> {
    InventoryRequest(Kinventory kind, Callback<void(ParamsInventory*)> function)
        : ServerRequestFor(std::move(function)), kinventory(kind) {}
    Kinventory kinventory;
};

const Ref<ServerRequestQueue>& inventoryRequests() {
    static auto& requests = *new Ref<ServerRequestQueue>(makeCacheQueue());
    return requests;
}

const PlayerReset::Entry kForgetInventories([] { inventoryRequests()->failAll(); });

}  // namespace

CacheInventory::CacheInventory() : SMessengerBase(inventoryRequests()) {}

void CacheInventory::requestInventory(Kinventory kinventory, bool fRequestMarketPrices, int userid,
                                      Callback<void(ParamsInventory*)> onComplete) {
    addServerRequest(
        runtime::make<InventoryRequest>(kinventory, std::move(onComplete)),
        [=] { return MessageHandlerCaches::instance().requestInventory(kinventory, fRequestMarketPrices, userid); },
        Repeat::AfterReconnect);
}

void CacheInventory::onReceivedInventory(const Item::List& rgitem, const Invcap& invcap) {
    const Ref<InventoryRequest> request = inventoryRequests()->take<InventoryRequest>();
    if (!request) return;
    auto list = runtime::make<ItemList>();
    for (const Ref<Item>& item : rgitem) {
        if (fFurniture(request->kinventory) || item->isCarried() || item->isWorn()) list->addItem(item);
    }
    request->doCallback(runtime::make<ParamsInventory>(request->kinventory, list, invcap).get());
}

Subject& CacheInventory::changed() {
    static auto& subject = *new Subject;
    return subject;
}

Item::List CacheInventory::filterNonVisibleInventoryItems(Kinventory kinventory, const Item::List& rgitem) {
    Item::List visible;
    for (const Ref<Item>& item : rgitem) {
        if (fItemPartOfVisibleInventory(kinventory, *item)) visible.push_back(item);
    }
    return visible;
}

bool CacheInventory::fItemPartOfVisibleInventory(Kinventory kinventory, const Item& item) {
    if (item.subtype_.empty() || item.isStackable() || item.isSold()) return false;
    if (kinventory == Kinventory::Personal &&
        (item.isSkin() || item.isUnderwear() || item.isBadge() || (!item.isCarried() && !item.isWorn()))) {
        return false;
    }
    // What lives in the garden is shown there.
    return item.subtype_ != "hatc" && item.subtype_ != "egg" && item.type_ != "egg";
}

}  // namespace zantalia
