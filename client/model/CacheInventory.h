#pragma once
#include "client/core/broadcasting/Subject.h"
#include "client/model/ItemList.h"
#include "client/model/Kinventory.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsInventory : Params {
    ParamsInventory(Kinventory kind, Ref<ItemList> items, Invcap counts)
        : kinventory(kind), rgitem(std::move(items)), invcap(counts) {}
    Kinventory kinventory;
    Ref<ItemList> rgitem;
    Invcap invcap;
};

// Asks for what players own. Each screen has its own object, whose questions it can cancel.
class CacheInventory : public SMessengerBase {
public:
    CacheInventory();

    void requestInventory(Kinventory kinventory, bool fRequestMarketPrices, int userid,
                          Callback<void(ParamsInventory*)> onComplete);
    static void onReceivedInventory(const Item::List& rgitem, const Invcap& invcap);

    // The player has parted with something: whoever shows what he has asks anew.
    static Subject& changed();

    // What an inventory screen of that kind shows.
    static Item::List filterNonVisibleInventoryItems(Kinventory kinventory, const Item::List& rgitem);
    static bool fItemPartOfVisibleInventory(Kinventory kinventory, const Item& item);
};

}  // namespace zantalia
