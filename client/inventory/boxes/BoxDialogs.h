#pragma once
#include "client/assets/LoaderItem.h"
#include "client/inventory/list/Itg.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ListboxItems;
class Player;
class SpriteInventoryItems2;
struct ParamsGetItemInfo;

// Shows friends on the social network what was in a box.
void shareReward(const Item& box, const Item& reward);

// The one thing that was in a box of another kind than a mystery box.
class DialogMysteryBox : public DialogBase2 {
public:
    DialogMysteryBox(Ref<Item> itemBox, int itemid, runtime::Callback<void()> onClose, Ref<Player> player,
                     const Ref<SpriteInventoryItems2>& items);

private:
    void onReward(ParamsGetItemInfo* info);
    void onLoaded(LoaderItem& picture);
    void buyAnother();
    void share();

    Ref<Item> itemBox_, reward_;
    runtime::Callback<void()> onClose_;
    Ref<Player> player_;
    runtime::Weak<SpriteInventoryItems2> items_;
    Ref<Dlb> another_;
    Ref<LoaderItem> picture_;
    Ref<runtime::DisplayObject> caption_;
};

// All that was in a set box.
class DialogSetBox : public DialogBase2 {
public:
    DialogSetBox(std::vector<int> rgitemid, std::vector<int> rgcitem, runtime::Callback<void()> onClose,
                 Ref<Player> player);

private:
    void onItems(ParamsGetItemInfo* info);
    void showItems(const Item::List& items);

    std::vector<int> ids_, counts_;
    Ref<Player> player_;
    Ref<runtime::DisplayObject> loading_;
    double since_;
};

}  // namespace zantalia
