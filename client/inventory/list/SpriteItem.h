#pragma once
#include "client/inventory/list/ItemListEvents.h"
#include "client/inventory/list/SpriteItemIcon.h"
#include "client/inventory/list/SpriteItemLine.h"
#include "client/protocol/Kserror.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

class Kcart;
class LazyimgItem;
class SADLoader;
class SpriteExpanderRegular;
struct ParamsAddToCart;

// The cell of an item list: one line, and below it, when it is chosen, what the item is and what can be done with it.
// Every wish becomes an event; the cell itself buys, sells and wears nothing.
class SpriteItem : public runtime::Sprite, public ItemLooks {
public:
    static constexpr char DELETE_CLICK[] = "spriteitem_item_delete_click";
    static constexpr char REMOVE_FROM_SPECIAL_LIST[] = "remove_from_special_list";
    static constexpr char EXPANDER_RESIZED[] = "expander_resized";
    static constexpr int dxSingleColumnWidth = SpriteItemLine::dxSingleColumnWidth;
    using Content = ItemCellContent;

    explicit SpriteItem(Content content);
    static bool fCanWearClothingSetBoxes() { return Kworld::current().fDazmora(); }

    int dyHeight() const { return height_; }
    bool fInMarket() const { return line_->fInMarket(); }
    const Ref<Item>& itemSelected() const { return item_; }
    void setItemSelected(const Ref<Item>& item);  // another look; the entry is told
    Ref<Item> itemSelectedTwin() const { return itemTwin(*item_); }
    void updateWearingIndicator();
    void updateOwnedIndicator();
    void setLoadedMainImage(const Ref<runtime::DisplayObject>& picture);
    void onDrag();

    runtime::Weak<LazyimgItem> lazyimg;  // its entry
    Ref<SpriteItemIcon> spriteIcon;      // none until a picture has come
    Ref<SpriteButtonIcon> buttonWishlistAdd, buttonWishlistIn, buttonWishlistRemove;
    Ref<SpriteButtonIcon> buttonBragBagAdd, buttonBragBagIn, buttonBragBagRemove;

private:
    void build();
    void addExpander();
    void addOutline();
    bool fShut() const;
    void addVeil();
    void passUp(runtime::Event& event) { dispatchEvent(*event.clone()); }

    void showLook(const Ref<Item>& item);
    void toggleWearing(const Ref<Item>& item);
    void addToCart(bool fCoin);
    void onIconClick(runtime::Event& event);
    void onDrop();

    // The buttons of the wishlist and the brag bag (ItemCartButtons.cpp)
    void makeCartButtons();
    void updateWishlistButton();
    void updateBragBagButton();
    void showCartButton(const Ref<SpriteButtonIcon>& button);
    void addToWishlist();
    void addToBragBag();
    void onAdded(const Kcart& kcart, Kserror kserror);
    void showCartError(const Kcart& kcart, Kserror kserror);
    void openCart(const Kcart& kcart);
    void removeFromCart(const Kcart& kcart);

    const Content content_;
    Ref<Item> item_;
    int height_ = 0;
    Ref<SpriteItemLine> line_;
    Ref<SpriteExpanderRegular> expander_;
    Ref<SADLoader> loading_;  // the picture of another look
};

}  // namespace zantalia
