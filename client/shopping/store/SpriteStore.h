#pragma once
#include "client/shopping/store/ItemBubble.h"
#include "client/shopping/store/Outft.h"
#include "client/shopping/store/StoreItems.h"

namespace zantalia {

class Buyer;
class EventAddToCart;
class EventTryOnTakeOff;
class SpriteCart;
class SpriteShop;

// Where a store stands and shows its goods: beside its shelves in a window, or in a room.
class StoreHost {
public:
    virtual ~StoreHost() = default;
    virtual ItemBubble* itemBubble() = 0;              // none while a figure shows them
    virtual void rotatePlayer(double angle) = 0;       // the figure
    virtual void onChangingClothes() {}                // it tries something on or takes it off
    virtual void onOwnClothes() {}                     // it has its own on again
    virtual void showSet(const Item&) {}               // it is about to wear a whole set
    virtual void onTreeChanged(const CategoryDef&) {}  // other shelves
    virtual void onDesnrChanged(int /*iddesigner*/) {}
    virtual void leaveStore() = 0;
};

// The window of a store: shelves, a cart beside them, and below both what the cart comes to. Raises EventBuyItems.
class SpriteStore : public runtime::Sprite {
public:
    static constexpr int kWidth = 558, kHeight = 517;

    SpriteStore(StoreHost& host, StoreSettings store, Ref<Player> playerReceiving, Ref<Outft> outft);
    ~SpriteStore() override;
    void resetOutfit();
    void updateIndicators();  // what is his, and what he wears
    void showWorn();

private:
    enum class Kmode { Shop, Cart };
    void buildPanels();
    void buildBar();
    void switchMode(Kmode kmode);
    void slide();
    void showTotals();
    void onTryOn(EventTryOnTakeOff& event);
    void onAdd(EventAddToCart& event);
    void flyToCart(const Item& item, const DisplayObject& picture, const DisplayObject& total);
    void buyAtOnce(const Ref<Item>& item);
    void onBought();

    StoreHost& host_;
    const StoreSettings store_;
    const Ref<Player> player_, playerReceiving_;
    const Ref<Outft> outft_;
    const Ref<Buyer> buyer_;
    Ref<SpriteShop> shop_;
    Ref<SpriteCart> cart_;
    Ref<Sprite> bar_;
    Ref<DisplayObject> totalCoins_, totalGems_;
    Kmode kmode_ = Kmode::Shop;
    double shownOfCart_ = 0, lastStep_ = 0;  // 1: nothing but the cart is to be seen
};

}  // namespace zantalia
