#pragma once
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Kcart.h"
#include "client/shopping/Buyer.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class ItemVariations;
struct ParamsEnsureCart;

// A player's wishlist or brag bag, from which anybody may buy. His own he puts in order; that is saved when it closes.
class DialogCart : public DialogBase2 {
public:
    DialogCart(const Kcart& kcart, Player& whose);
    void close() override;

private:
    void load();
    void onCart(ParamsEnsureCart* cart);
    void showThings(const std::vector<ItemLooks>* things);
    void onSelection();
    void showEmpty();
    void showOrder(bool fShow);  // the buttons that change it
    void changeHeight(int height);
    void addAutoPopulate();
    void onAddToCart(EventAddToCart& event);
    void askForWhom(const Ref<Item>& item);
    void buyPresent(const Ref<Item>& item);
    void buy(const Ref<Item>& item, Purchase purchase);
    void move(bool fUp);
    void updateButtons();

    const Kcart& kcart_;
    Ref<Player> whose_;
    Ref<Dlb> up_, down_;
    std::optional<Item::List> shown_;  // none until it is known
    Ref<ItemVariations> variations_;
    Ref<ListboxItems> list_;
    Ref<runtime::DisplayObject> words_;  // in place of it
    Ref<Buyer> buyer_ = runtime::make<Buyer>();
    bool fMoved_ = false;
    StaysTrue true_{*this, {this, &DialogCart::load}};
};

}  // namespace zantalia
