#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LocaleTextField.h"
#include "client/protocol/Message.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// A thing that the player uses up in the room, and buys there for gems.
struct RoomItem : runtime::Shared {
    int id = 0;
    std::string art;                         // of its icon
    std::string namePlural, buyConfirmText;  // keys
    int priceInGems = 0, minBuyQuantity = 5;
    bool fBuyForAll = true;
    int count = 0;
    std::string url;  // once the server has told

    void readFromMessage(const MessageBody& body);
    void add(int howMany) { count = std::max(0, count + howMany); }
    LString getNamePlural() const { return LString(namePlural); }
};

// A bar at the room's edge with an icon for each such thing. Under the pointer it opens, and shows how many there are
// and what more would cost. Raises "useItem" and, when the player has agreed to pay, "buyItem".
class RoomInventory : public runtime::Sprite {
public:
    static constexpr char USE_ITEM[] = "useItem", BUY_ITEM[] = "buyItem";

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
    class Pane;
    void show(bool fExpanded);
    void onUseItem(const Ref<RoomItem>& item);

    std::vector<Ref<Pane>> panes_;
    Ref<runtime::DisplayObject> bkgExpanded_, bkgMinimized_, highlight_;
    Ref<LocaleTextField> buymore_;
    Ref<RoomItem> selected_;
    bool fExpanded_ = false;
};

// What it costs, and who gets it.
class BuyConfirmDialog : public DialogMessageBox {
public:
    BuyConfirmDialog(const RoomItem& item, const Dlb::Function& onBuy);
};

// What people throw on the runway. How many the player has is kept here for as long as the program runs.
class CatwalkInventory : public RoomInventory {
public:
    static constexpr int kTomatoItemID = 24601, kRoseItemID = 24600, kPopcornItemID = 24599, kHeartsItemID = 24598;

    CatwalkInventory();
    Ref<RoomItem> getItemByID(int id) const;
    void setCanBuy(bool fCan) { fCanBuy_ = fCan; }
    bool canBuy() const { return fCanBuy_; }
    Ref<Message> makeItemInfoMessage() const;
    void readItemInfoMessage(const Message& message);
    void save() const;

protected:
    void onBuyItem(const Ref<RoomItem>& item) override;

private:
    std::vector<Ref<RoomItem>> items_;
    bool fCanBuy_ = false;
};

}  // namespace zantalia
