#pragma once
#include <set>

#include "client/inventory/SpriteCategories.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/shopping/store/StoreItems.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class SpriteCombobox;

// The shelves of a store: categories as tiles, and the goods of the chosen one, of one designer or of all. Raises
// EventAddToCart, EventTryOnTakeOff, "tree_changed" and "designer_changed".
class SpriteShop : public runtime::Sprite {
public:
    static constexpr char TREE_CHANGED[] = "tree_changed", DESIGNER_CHANGED[] = "designer_changed";

    using ItemTest = std::function<bool(const Item&)>;

    SpriteShop(const StoreSettings& store, const Ref<Player>& player, int width, int height, OwnedTest owned,
               ItemTest has, ItemTest worn);
    void showAgain();                                  // what was sold or bought has changed the shelves
    const CategoryDef* tree() const { return tree_; }  // that the shown category belongs to
    int iddesigner() const { return iddesigner_; }
    void updateOwnedIndicators() { list_->updateOwnedIndicators(); }
    void updateWearingIndicators();
    void clearSelection() { list_->selectItem(nullptr); }  // the next tap tries the same thing on again

private:
    Ref<Catg> firstCategory() const;
    void addToHead(const Ref<runtime::DisplayObject>& part, double x);
    void showCategories();
    void showCategory(const Ref<Catg>& catg);
    void showGoods();
    void offerDesigners(const Item::List& goods);
    bool fWanted(const Item& item) const;
    bool fOfChosenDesigner(const Item& item) const;
    void noteWorn(const Item::List& goods) const;

    const StoreSettings store_;
    const ItemTest has_, worn_;  // the first one: for coins or for gems
    const Ref<Player> player_;
    const int width_, dyHead_;  // phones need larger buttons above the shelves
    Catg::List roots_;
    Ref<StoreItems> goods_;
    Ref<ScrollableTabPane> categories_;
    Ref<ListboxItems> list_;
    Ref<runtime::Sprite> head_;
    Ref<runtime::DisplayObject> note_;
    Ref<SpriteCombobox> designers_;
    int iddesigner_;
    std::set<std::string> stamps_;  // addresses of what can be collected, when it is about that
    Ref<Catg> catg_;
    const CategoryDef* tree_ = nullptr;
    bool fShown_ = false;
    std::vector<int> offered_;  // designers among whom one can choose
    Item::List shown_;
    std::optional<StaysTrue> true_;  // where players sell; what stores do is told
};

}  // namespace zantalia
