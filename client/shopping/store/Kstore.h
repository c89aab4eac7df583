#pragma once
#include "client/inventory/CategoryDefs.h"
#include "client/model/Kinventory.h"
#include "client/model/KshoppingMethod.h"
#include "client/shopping/Kgift.h"

namespace zantalia {

// How a store shows a thing: worn by a figure, or in a bubble, perhaps from all sides.
enum class Kshopdisplay { OnAvatar, BubbleWithArrows, BubbleNoArrows };

// The kinds of stores, and what sets them apart.
struct Kstore {
    using Tree = const CategoryDef& (*)();
    static const Kstore Clothing, Furniture, Enchantment, Tattoo, GiftFurniture, GiftClothing, GiftGarden, Omni, Market,
        Garden, DazmoraClothing, DazmoraGiftClothing;
    bool operator==(const Kstore& other) const { return this == &other; }

    const char* stkeyPopupTitle;
    std::vector<Tree> rgtree;  // what is on the shelves
    const Kcatvis* kcatvis = &Kcatvis::Store;
    const char* firstSubtype = "";  // it opens with that shelf; without one, with what is new
    int storegroupPopup = 0;        // of its goods outside a room; 0: of all, or as the tree says
    Kshopdisplay kshopdisplay = Kshopdisplay::OnAvatar;
    Kinventory kinventory = Kinventory::Personal;  // what may be owned already
    bool fIncludeWearingList = false;              // the cart lists what is tried on, too
    bool fIncludeCrewDesigner = false;             // for members of crews
    bool fAllDesignersOnly = false;                // nobody chooses a designer there
    const Kgift* kgift = nullptr;                  // for somebody else

    bool fMarketplace() const { return *this == Market; }  // offers of players
    // Otherwise each thing is bought at once.
    bool fUseShoppingCart() const { return !kgift && !fMarketplace(); }
    KshoppingMethod kshoppingmethod(bool fPopup) const {
        if (kgift) return KshoppingMethod::Gift;
        if (*this == Omni) return KshoppingMethod::OmniStore;
        return fPopup ? KshoppingMethod::PopupStore : KshoppingMethod::Traditional;
    }
    // What is worn, and so tried on by a figure.
    static bool fWorn(const CategoryDef& tree) {
        return &tree != &CategoryDefs::xmlCondo() && &tree != &CategoryDefs::xmlEnchantments();
    }
    // Of the goods below that tree.
    std::vector<int> rgstoregroup(const CategoryDef& tree) const {
        if (storegroupPopup) return {storegroupPopup};
        if (!(*this == Omni || *this == GiftClothing)) return {};
        if (&tree == &CategoryDefs::xmlClothing()) return {1, 8, 9};
        if (&tree == &CategoryDefs::xmlTattoos()) return {4};
        if (&tree == &CategoryDefs::xmlEnchantments()) return {3};
        if (&tree == &CategoryDefs::xmlVehicle()) return {11};
        return {};
    }
};

inline const Kstore Kstore::Clothing{
    .stkeyPopupTitle = "store.popup_title.clothing",
    .rgtree = {&CategoryDefs::xmlClothing},
    .storegroupPopup = 1,
    .fIncludeWearingList = true,
};
inline const Kstore Kstore::Furniture{
    .stkeyPopupTitle = "store.popup_title.furniture",
    .rgtree = {&CategoryDefs::xmlCondo},
    .storegroupPopup = 2,
    .kshopdisplay = Kshopdisplay::BubbleWithArrows,
    .kinventory = Kinventory::Condo,
    .fIncludeCrewDesigner = true,
};
inline const Kstore Kstore::Enchantment{
    .stkeyPopupTitle = "store.popup_title.enchantment",
    .rgtree = {&CategoryDefs::xmlEnchantments},
    .kshopdisplay = Kshopdisplay::BubbleNoArrows,
};
inline const Kstore Kstore::Tattoo{
    .stkeyPopupTitle = "store.popup_title.tattoo",
    .rgtree = {&CategoryDefs::xmlTattoos},
    .fIncludeWearingList = true,
};
inline const Kstore Kstore::GiftFurniture{
    .stkeyPopupTitle = "store.popup_title.gift_furniture",
    .rgtree = {&CategoryDefs::xmlCondo},
    .kcatvis = &Kcatvis::GiftShop,
    .storegroupPopup = 2,
    .kshopdisplay = Kshopdisplay::BubbleWithArrows,
    .fIncludeCrewDesigner = true,
    .kgift = &Kgift::Condo,
};
inline const Kstore Kstore::GiftClothing{
    .stkeyPopupTitle = "store.popup_title.gift_clothing",
    .rgtree = {&CategoryDefs::xmlClothing, &CategoryDefs::xmlEnchantments, &CategoryDefs::xmlTattoos,
               &CategoryDefs::xmlVehicle},
    .kcatvis = &Kcatvis::GiftShop,
    .kgift = &Kgift::Profile,
};
inline const Kstore Kstore::GiftGarden{
    .stkeyPopupTitle = "store.popup_title.gift_garden",
    .rgtree = {&CategoryDefs::xmlCondo},
    .kcatvis = &Kcatvis::GiftGarden,
    .firstSubtype = "gpow",
    .kshopdisplay = Kshopdisplay::BubbleWithArrows,
    .kinventory = Kinventory::Garden,
    .kgift = &Kgift::Garden,
};
inline const Kstore Kstore::Omni{
    .stkeyPopupTitle = "store.popup_title.omni",
    .rgtree = {&CategoryDefs::xmlClothing, &CategoryDefs::xmlEnchantments, &CategoryDefs::xmlTattoos,
               &CategoryDefs::xmlVehicle},
    .fIncludeWearingList = true,
};
inline const Kstore Kstore::Market{
    .stkeyPopupTitle = "store.popup_title.marketplace",
    .rgtree = {&CategoryDefs::xmlCondo, &CategoryDefs::xmlClothing, &CategoryDefs::xmlEnchantments,
               &CategoryDefs::xmlTattoos},
    .kcatvis = &Kcatvis::Market,
    .fIncludeCrewDesigner = true,
};
inline const Kstore Kstore::Garden{
    .stkeyPopupTitle = "store.popup_title.garden",
    .rgtree = {&CategoryDefs::xmlCondo},
    .kcatvis = &Kcatvis::GardenStore,
    .firstSubtype = "gpow",
    .storegroupPopup = 2,
    .kshopdisplay = Kshopdisplay::BubbleWithArrows,
    .kinventory = Kinventory::Garden,
};
inline const Kstore Kstore::DazmoraClothing{
    .stkeyPopupTitle = "store.popup_title.dazmora",
    .rgtree = {&CategoryDefs::xmlDazmoraClothing},
    .storegroupPopup = 1,
    .fAllDesignersOnly = true,
};
inline const Kstore Kstore::DazmoraGiftClothing{
    .stkeyPopupTitle = "store.popup_title.gift_clothing",
    .rgtree = {&CategoryDefs::xmlDazmoraClothing},
    .storegroupPopup = 1,
    .fAllDesignersOnly = true,
    .kgift = &Kgift::Profile,
};

}  // namespace zantalia
