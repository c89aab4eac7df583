#pragma once
#include <set>

#include "client/inventory/SpriteCategories.h"
#include "client/model/Kinventory.h"
#include "client/ui/Npath.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class Player;
class SpriteNav;

// The crumb of a category.
class NpeCatg : public Npe {
public:
    NpeCatg(Ref<Catg> category, bool fMainCategory, bool fGenderIsBoy, bool fProfile3);

    const Ref<Catg> catg;
    const bool fMain;  // or one of its parts
};

// The categories of an inventory as tiles. What is chosen becomes crumbs of the bar.
class SpriteSelectCategory : public ScrollableTabPane {
public:
    static constexpr char OUTFITS[] = "outfits";  // their tile was chosen
    struct Options {
        Kinventory kinventory = Kinventory::Personal;
        Ref<SpriteNav> spriteNav;
        Ref<Player> player;
        bool fFuture = false, fProfile3 = false;
    };
    SpriteSelectCategory(int width, int height, Options options);

    // Under which subtype the inventory shows it; none for what belongs to another one.
    std::optional<std::string> getSubtypeForItem(const Item& item) const;
    void showCategoryForItem(const Item& item);
    void showCatgNpe(const Npe& npe);
    void showNewItemsCatg();
    void updateItemCounts(const ItemsBySubtype& items);
    void updateScrollbarLength();

    const Ref<Npe> npeAll;  // all that a main category holds

private:
    using Subtypes = std::set<std::string, std::less<>>;
    Catg::List buildRoots(Kinventory kinventory) const;
    static Subtypes subtypesOf(const Catg::List& roots);
    void onTile(EventCategorySelectionChanged& event);
    void showCatg(const Ref<Catg>& catg);

    const Options options_;
    Catg::List rgcatgRoot_;
    Subtypes fInInventory_, fInAlternateInventory_;
    Ref<SpriteCategories> categories_;
};

}  // namespace zantalia
