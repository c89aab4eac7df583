#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "client/model/ContestRecord.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/PlainMessages.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// A thing that the player uses up in the room, and buys there for gems.
struct RoomItem : runtime::Shared {
    int id = 0;
    std::string art;                         // of its icon
    std::string namePlural, buyConfirmText;  // keys
    int priceInGems = 0;                     // the server tells it
    int minBuyQuantity = 5;                  // in a pack
    bool fBuyForAll = true;
    int count = 0;
    std::string url;  // once the server has told

    void add(int howMany) { count = std::max(0, count + howMany); }
    LString getNamePlural() const { return LString(namePlural); }
};

class Popover;
class RoomInventoryPane;

// A bar at the room's edge with an icon for each such thing. Under the pointer or by a tap it opens, and shows how many
// there are and what more would cost. Raises "useItem" and, when the player has agreed to pay, "buyItem".
class RoomInventory : public runtime::Sprite {
public:
    static constexpr char kEventUseItem[] = "useItem", kEventBuyItem[] = "buyItem";

    RoomInventory();
    ~RoomInventory() override;
    void addItems(const std::vector<Ref<RoomItem>>& items);
    void refresh();
    void showMinimized() { show(false); }
    void showExpanded() { show(true); }
    bool isExpanded() const { return fExpanded_; }
    const Ref<RoomItem>& getSelectedItem() const { return selected_; }

protected:
    virtual void onBuyItem(const Ref<RoomItem>& item);

private:
    void show(bool fExpanded);
    void onRollOut();
    void onUseItem(const Ref<RoomItem>& item);

    std::vector<Ref<RoomInventoryPane>> panes_;
    Ref<runtime::DisplayObject> bkgExpanded_, bkgMinimized_, highlight_;
    Ref<LocaleTextField> buymore_;
    Ref<RoomItem> selected_;
    Ref<Popover> held_;
    bool fExpanded_ = false;
};

// What it costs, and who gets it.
class BuyConfirmDialog : public DialogMessageBox {
public:
    BuyConfirmDialog(const RoomItem& item, const Dlb::Function& onBuy);
};

// What people throw on the runway. Only the device knows how many the player has.
class CatwalkInventory : public RoomInventory {
public:
    static constexpr int kTomatoItemID = 24601, kRoseItemID = 24600, kPopcornItemID = kRunwayPopcorn,
                         kHeartsItemID = 24598;

    CatwalkInventory();
    Ref<RoomItem> getItemByID(int id) const;
    void setCanBuy(bool fCan) { canBuy_ = fCan; }
    bool canBuy() const { return canBuy_; }
    ItemsWish itemInfoWish() const;
    void readItemInfo(const Goods& goods);
    void change(RoomItem& item, int howMany);
    void save() const;

protected:
    void onBuyItem(const Ref<RoomItem>& item) override;

private:
    std::vector<Ref<RoomItem>> items_;
    bool canBuy_ = false;
};

}  // namespace zantalia
