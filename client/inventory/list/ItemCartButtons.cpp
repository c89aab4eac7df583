// A chosen item's button of the wishlist or of the brag bag.
#include <stdexcept>

#include "client/inventory/list/CartDialogs.h"
#include "client/inventory/list/Itemmetrics.h"
#include "client/inventory/list/SpriteExpander.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/model/CacheCart.h"
#include "client/model/ItemList.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

using namespace runtime;

static Ref<Kbutton> storeItemSkin() {
    return make<Kbutton>(
        "StoreItem_Btn_Default", "StoreItem_Btn_MouseOver", "StoreItem_Btn_MouseDown", Kbutton::Standard()->textformat);
}

static bool fInCart(const Kcart& kcart, const Item& item) {
    const Item::List* items = CacheCart::getRgitem(kcart, Pcache::useridMe());
    return items && ItemList::findFirstIndexById(*items, item.getItemID()) >= 0;
}

static void showBox(const FString& title, const FString& text, std::optional<DialogBase2::Dlbs> buttons = {}) {
    make<DialogMessageBox>(title, text, std::move(buttons))->showModal();
}

void SpriteItem::makeCartButtons() {
    constexpr int kIcon = 22;
    const int height = Itemmetrics::dyButton() - 4;
    const StyListboxItems& sty = content_.sty;
    const auto button = [&](const char* icon, const char* key, int dxWidth, auto action) {
        const FString label = LS(key);
        auto made = make<SpriteButtonIcon>(storeItemSkin(), nullptr, icon, &label, true,
                                           Btncontrol::Function(this, action), dxWidth, height, (height - kIcon) / 2);
        // A tap on this button is none on the cell.
        made->addEventListener("click", [](Event& event) { event.stopPropagation(); });
        return made;
    };
    if (sty.fAddToWishlistButton && (sty.fRemoveWishlistButton || content_.fSold(item_))) {
        const char* icon = "Icon_WishlistStar";
        buttonWishlistAdd = button(icon, "wishlist.button_add", 150, [this] { addToWishlist(); });
        buttonWishlistIn = button(icon, "wishlist.button_add", 150, [this] { openCart(Kcart::Wishlist); });
        buttonWishlistRemove = button(icon, "wishlist.button_remove", 120, [this] { removeFromCart(Kcart::Wishlist); });
        updateWishlistButton();
    }
    if (!Props::Shell::fBragBagEnabled()) return;
    const char* icon = "Icon_BragBag";
    if (sty.fAddBragButton) {
        buttonBragBagAdd = button(icon, "bragbag.button_add", 150, [this] { addToBragBag(); });
        buttonBragBagIn = button(icon, "bragbag.button_in", 150, [this] { openCart(Kcart::BragBag); });
    } else if (sty.fRemoveBragButton) {
        buttonBragBagRemove = button(icon, "bragbag.button_remove", 150, [this] { removeFromCart(Kcart::BragBag); });
    }
    updateBragBagButton();
}

// All take the same place: beside the last buttons if there is room, else below the outline.
void SpriteItem::showCartButton(const Ref<SpriteButtonIcon>& button) {
    bool fRoom = false;
    for (const auto& other : {buttonWishlistAdd, buttonWishlistIn, buttonWishlistRemove, buttonBragBagAdd,
                              buttonBragBagIn, buttonBragBagRemove}) {
        if (!other || other->parent() != this) continue;
        fRoom = true;
        button->setPosition(other->x(), other->y());
        other->removeFromParent();
    }
    if (!fRoom) {
        const int dxRow = expander_ ? expander_->dxLastRow() : 0;
        const double beside = dxRow ? expander_->x() + dxRow : content_.width;
        const bool fBeside = beside + button->width() <= content_.width;
        button->setPosition(fBeside ? beside : 8, height_ + (fBeside ? -2 - Itemmetrics::dyButton() : 2));
        if (!fBeside) height_ += Itemmetrics::dyButton();
    }
    addChild(button);
}

void SpriteItem::updateWishlistButton() {
    if (content_.sty.fRemoveWishlistButton) return showCartButton(buttonWishlistRemove);
    const Item::List* wishes = CacheCart::getRgitem(Kcart::Wishlist, Pcache::useridMe());
    const int count = wishes ? int(wishes->size()) : 0;
    if (fInCart(Kcart::Wishlist, *item_)) {
        buttonWishlistIn->setLabel(LS("wishlist.button_in_number", count));
        return showCartButton(buttonWishlistIn);
    }
    const bool fNumber = count > 0 && !TextHelper::isOnPhone();  // the words alone fill it there
    buttonWishlistAdd->setLabel(fNumber ? LS("wishlist.button_add_number", count) : LS("wishlist.button_add"));
    showCartButton(buttonWishlistAdd);
}

// Only for what somebody owns.
void SpriteItem::updateBragBagButton() {
    if (buttonBragBagRemove) return showCartButton(buttonBragBagRemove);
    if (!buttonBragBagAdd || item_->getRank() <= 0) return;
    showCartButton(fInCart(Kcart::BragBag, *item_) ? buttonBragBagIn : buttonBragBagAdd);
}

void SpriteItem::addToWishlist() {
    const Player* me = Pcache::playerMe();
    if (me && !item_->isProperGenderForPurchase(me->getBodyType())) {
        return showBox(
            LS("store.shopping.error_gender.title"),
            LS(me->isMale() ? "store.shopping.error_gender.message_boy" : "store.shopping.error_gender.message_girl"));
    }
    if (fInCart(Kcart::Wishlist, *item_)) return showBox(LS("profile.cart.oops"), LS("profile.wishlist.there"));
    buttonWishlistAdd->setFEnabled(false);
    item_->position_ = 0;
    CacheCart::addItems(
        Kcart::Wishlist, {item_}, {this, [this](ParamsAddToCart* answer) {
                                       onAdded(Kcart::Wishlist, answer ? answer->kserror : Kserror::BadConnection);
                                   }});
}

void SpriteItem::addToBragBag() {
    const Item::List* bag = CacheCart::getRgitem(Kcart::BragBag, Pcache::useridMe());
    if (bag && int(bag->size()) >= Kcart::BragBag.citemMax()) return showCartError(Kcart::BragBag, Kserror::Full);
    if (fInCart(Kcart::BragBag, *item_)) {
        throw std::logic_error("Item is already in brag bag and trying to be added again.");
    }
    buttonBragBagAdd->setFEnabled(false);
    item_->position_ = 0;
    CacheCart::addItems(
        Kcart::BragBag, {item_}, {this, [this](ParamsAddToCart* answer) {
                                      onAdded(Kcart::BragBag, answer ? answer->kserror : Kserror::BadConnection);
                                  }});
}

void SpriteItem::onAdded(const Kcart& kcart, Kserror kserror) {
    const bool fWishlist = &kcart == &Kcart::Wishlist;
    (fWishlist ? buttonWishlistAdd : buttonBragBagAdd)->setFEnabled(true);
    if (!kserror.fSuccess()) return showCartError(kcart, kserror);
    fWishlist ? updateWishlistButton() : updateBragBagButton();
}

void SpriteItem::showCartError(const Kcart& kcart, Kserror kserror) {
    const bool fWishlist = &kcart == &Kcart::Wishlist;
    auto see = make<Dlb>(LS(fWishlist ? "profile.wishlist.see" : "profile.bragbag.see"),
                         Dlb::Function(this, [this, &kcart] { openCart(kcart); }));
    const FString words =
        kserror == Kserror::BadConnection ? LS("wait.lost")
        : kserror != Kserror::Full        ? LS("profile.cart.error", kserror.code())
        : fWishlist                       ? LS("profile.wishlist.full")
                                          : LS("profile.bragbag.full");
    showBox(LS("profile.cart.oops"), words, DialogBase2::Dlbs{see, DialogBase2::createDlbClose()});
}

void SpriteItem::openCart(const Kcart& kcart) {
    const bool fWishlist = &kcart == &Kcart::Wishlist;
    CartDialogs::open(kcart, {this, fWishlist ? &SpriteItem::updateWishlistButton : &SpriteItem::updateBragBagButton});
}

void SpriteItem::removeFromCart(const Kcart& kcart) {
    const Item::List* items = CacheCart::getRgitem(kcart, Pcache::useridMe());
    std::optional<Long> cartid;
    for (const Item::List* looks : {&rgitem, &rgitemTwin}) {
        if (items && !cartid && !looks->empty() && looks->front()) {
            cartid = CacheCart::cartidFromItemid(*items, looks->front()->getItemID());
        }
    }
    if (cartid) CacheCart::removeItem(kcart, *cartid);  // it may have come true meanwhile
    dispatchEvent(Event(REMOVE_FROM_SPECIAL_LIST));
}

}  // namespace zantalia
