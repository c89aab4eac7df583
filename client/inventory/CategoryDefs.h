#pragma once
#include <optional>
#include <string_view>
#include <vector>

namespace zantalia {

// What a category may be, apart from its name and its items.
struct CategoryTraits {
    std::string_view vis = {};      // the uses that have it, by their codes: "s,g"; all without
    std::string_view world = {};    // that has it, by its picture extension
    int partnerid = 0;              // of the Dazmora edition that has it
    std::string_view gender = {};   // "boy" or "girl"; both without
    bool fNew = false;              // what is new, whatever it is
    bool fHiddenButActive = false;  // counts for its parent, and shows nowhere
    bool fHidden = false;           // is not there
    bool fFuture = false;           // there for developers only
    bool fLimited = false;          // what is not sold for long
    bool fIgnoreStoregroup = false;
    bool fComingSoon = false;
    bool fHideWhenEmpty = false;
    int locked = -1;  // bit of the feature that opens it
    std::string_view icon = {}, iconBoy = {}, iconGirl = {};
};

// A category as it is described: a tree.
struct CategoryDef {
    std::string_view label, subtype;  // of its items
    CategoryTraits traits;
    std::vector<CategoryDef> children = {};
};

// The trees by which shops and inventories sort things (CategoryTrees.def).
class CategoryDefs {
public:
#define TREE(name, label, icon) static const CategoryDef& name();
#define MAIN(...)
#define LEAF(...)
#include "client/inventory/CategoryTrees.def"
#undef TREE
#undef MAIN
#undef LEAF
};

// What a tree is built for.
class Kcatvis {
public:
    static const Kcatvis Store, Market, Inventory, GiftShop, GardenInventory, GardenStore, GiftGarden;

    const std::string_view inXML;  // its code

    explicit constexpr Kcatvis(std::string_view code) : inXML(code) {}
    Kcatvis(const Kcatvis&) = delete;
};

inline constexpr Kcatvis Kcatvis::Store{"s"};
inline constexpr Kcatvis Kcatvis::Market{"m"};
inline constexpr Kcatvis Kcatvis::Inventory{"i"};
inline constexpr Kcatvis Kcatvis::GiftShop{"g"};
inline constexpr Kcatvis Kcatvis::GardenInventory{"hi"};
inline constexpr Kcatvis Kcatvis::GardenStore{"hs"};
inline constexpr Kcatvis Kcatvis::GiftGarden{"hg"};

// Lists that an inventory keeps beside those of the items' own subtypes.
class Kcatbucket {
public:
    static const Kcatbucket Rare, PowerUps, Marketplace, Quicklist, NewTransmutations;
    static const std::vector<const Kcatbucket*>& rgkcatbucket();
    static const Kcatbucket* fromSubtype(std::string_view subtype);  // none for another subtype

    const std::string_view subtype;

    explicit constexpr Kcatbucket(std::string_view subtype) : subtype(subtype) {}
    Kcatbucket(const Kcatbucket&) = delete;
};

inline constexpr Kcatbucket Kcatbucket::Rare{"bucket_rare"};
inline constexpr Kcatbucket Kcatbucket::PowerUps{"bucket_powerups"};
inline constexpr Kcatbucket Kcatbucket::Marketplace{"bucket_marketplace"};
inline constexpr Kcatbucket Kcatbucket::Quicklist{"bucket_quicklist"};
inline constexpr Kcatbucket Kcatbucket::NewTransmutations{"bucket_new_transmutations"};

}  // namespace zantalia
