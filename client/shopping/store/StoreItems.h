#pragma once
#include <map>

#include "client/inventory/Catg.h"
#include "client/model/Item.h"
#include "client/protocol/Sreq.h"
#include "client/shopping/store/Kstore.h"

namespace zantalia {

class SretvalStoreItems : public Sretval {
public:
    SretvalStoreItems(Sreq& sreq, const MessageBody& body) : Sretval(sreq), rgitem(Item::readItemsFromMessage(body)) {}
    const Item::List rgitem;
};

// What a store sells in one category, to somebody of that body.
class SreqStoreItems : public SreqFor<SretvalStoreItems> {
public:
    // In the marketplace it is what players sell.
    SreqStoreItems(const Catg& catg, std::uint32_t bodyType, const Kstore& kstore);
};

// The goods of a store by category, asked for once. Those of a main category are what its parts hold together.
class StoreItems : public runtime::EventDispatcher {
public:
    static constexpr char RECEIVED[] = "store_inventory";  // something has come

    StoreItems(std::uint32_t bodyType, const Kstore& kstore) : bodyType_(bodyType), kstore_(kstore) {}
    // None while they are on their way.
    std::optional<Item::List> itemsOf(const Catg& catg);

private:
    void ask(const Catg& catg);

    const std::uint32_t bodyType_;
    const Kstore& kstore_;
    std::map<const Catg*, Item::List> known_;
    std::map<const Catg*, Ref<SreqStoreItems>> asked_;
};

}  // namespace zantalia
