#pragma once
#include <map>

#include "client/core/broadcasting/Subject.h"
#include "client/inventory/Catg.h"
#include "client/model/Item.h"
#include "client/protocol/Sreq.h"
#include "client/shopping/store/Kstore.h"

namespace zantalia {

// One store as it stands: a window anywhere, or a room whose description says more.
struct StoreSettings {
    explicit StoreSettings(const Kstore& kind, bool fWindow = true)
        : kstore(kind), fPopup(fWindow), rgtree(kind.rgtree), fUseCart(kind.fUseShoppingCart()) {}

    const Kstore& kstore;
    bool fPopup;
    std::vector<Kstore::Tree> rgtree;
    bool fUseCart;
    bool fForStampbook = false;  // only what the player's stamp book lacks
    bool fGemItemsOnly = false;
    int storegroup = 0;  // 0: as the kind of store says
    int levelItemMin = 0, levelItemMax = 500;
    std::vector<int> rgiddesigner = {2000, 3000, 4000, 5000, 6000, 7000, 8000, 7777};
    int iddesignerDefault = kAllDesigners;
    static constexpr int kAllDesigners = 1000, kCrewDesigner = 9000;
    std::string cartEmpty = "store.cart.empty";
    std::string bought;  // empty: where to find it

    std::vector<int> rgstoregroup(const CategoryDef& tree) const {
        return storegroup ? std::vector{storegroup} : kstore.rgstoregroup(tree);
    }
};

class SretvalStoreItems : public Sretval {
public:
    SretvalStoreItems(Sreq& sreq, const MessageBody& body) : Sretval(sreq), rgitem(Item::readItemsFromMessage(body)) {
        for (const Ref<Item>& item : rgitem) {
            item->setCanBuy(true);  // no field says so
            item->configurePricesForMarket();
        }
    }
    const Item::List rgitem;
};

// What a store sells in one category, to somebody of that body.
class SreqStoreItems : public SreqFor<SretvalStoreItems> {
public:
    // In the marketplace it is what players sell.
    SreqStoreItems(const Catg& catg, std::uint32_t bodyType, const StoreSettings& store);
};

// The goods of a store by category, asked for once. Those of a main category are what its parts hold together.
class StoreItems : public runtime::EventDispatcher {
public:
    static constexpr char RECEIVED[] = "store_inventory";  // something has come

    StoreItems(const Ref<Player>& player, const StoreSettings& store) : player_(player), store_(store) {}
    static Subject& changed();  // what stores sell
    // None while they are on their way.
    std::optional<Item::List> itemsOf(const Catg& catg);

private:
    void ask(const Catg& catg);

    const Ref<Player> player_;
    const StoreSettings store_;
    std::map<const Catg*, Item::List> known_;
    std::map<const Catg*, Ref<SreqStoreItems>> asked_;
};

}  // namespace zantalia
