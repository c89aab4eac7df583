#pragma once
#include "client/inventory/CategoryDefs.h"
#include "client/model/KshoppingMethod.h"
#include "client/shopping/Kgift.h"

namespace zantalia {

// The kinds of stores, and what sets them apart.
struct Kstore {
    static const Kstore Clothing, Furniture, Enchantment, Tattoo, GiftFurniture, GiftClothing, Omni, Market;
    bool operator==(const Kstore& other) const { return this == &other; }

    const char* stkeyPopupTitle;
    std::vector<const CategoryDef& (*)()> rgtree;  // what is on the shelves
    int storegroup = 0;                            // 0: goods of all
    bool fUseShoppingCart = true;                  // or each thing is bought at once
    bool fMarketplace = false;                     // offers of players
    const Kgift* kgift = nullptr;                  // for somebody else
    KshoppingMethod kshoppingmethod = KshoppingMethod::PopupStore;
};

inline const Kstore Kstore::Clothing{"store.popup_title.clothing", {&CategoryDefs::xmlClothing}, 1};
inline const Kstore Kstore::Furniture{"store.popup_title.furniture", {&CategoryDefs::xmlCondo}, 2};
inline const Kstore Kstore::Enchantment{"store.popup_title.enchantment", {&CategoryDefs::xmlEnchantments}};
inline const Kstore Kstore::Tattoo{"store.popup_title.tattoo", {&CategoryDefs::xmlTattoos}};
inline const Kstore Kstore::GiftFurniture{"store.popup_title.gift_furniture",
                                          {&CategoryDefs::xmlCondo},
                                          2,
                                          false,
                                          false,
                                          &Kgift::Condo,
                                          KshoppingMethod::Gift};
inline const Kstore Kstore::GiftClothing{"store.popup_title.gift_clothing",
                                         {&CategoryDefs::xmlClothing},
                                         0,
                                         false,
                                         false,
                                         &Kgift::Profile,
                                         KshoppingMethod::Gift};
inline const Kstore Kstore::Omni{
    "store.popup_title.omni",  {&CategoryDefs::xmlClothing, &CategoryDefs::xmlCondo}, 0, true, false, nullptr,
    KshoppingMethod::OmniStore};
inline const Kstore Kstore::Market{
    "store.popup_title.marketplace", {&CategoryDefs::xmlClothing, &CategoryDefs::xmlCondo}, 0, false, true};

}  // namespace zantalia
