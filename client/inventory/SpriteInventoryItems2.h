#pragma once
#include "client/inventory/InventoryEvents.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Kinventory.h"

namespace zantalia {

class ClothingManager;
class DialogMysteryBoxExecuteConfirmation;
class Kitemsort;
class LocaleTextField;
class MessageHandlerInventory;
class SpriteCombobox;
class WaitBox;
struct ParamsDoEvolveChoice;

// The things of one category, with all that can be done with them. What changes goes to the server, and to whoever
// listens: "change" when the clothes did, and the events of InventoryEvents.h.
class SpriteInventoryItems2 : public runtime::Sprite {
public:
    struct Options {
        Kinventory kinventory = Kinventory::Personal;
        Ref<MessageHandlerInventory> msghandler;
        Ref<ClothingManager> clothingmanager = {};  // none where nobody dresses
        Ref<Player> player;                         // or a crew
        Ref<LocaleTextField> labelTitle = {};       // the orders stand beside it
        int width = 0, height = 0;
        runtime::Callback<void()> onApplyClothingUpdates = {};
        runtime::Callback<FString(const Item&)> lostWith = {};
        bool fIncludeSortingOptions = true;
    };
    explicit SpriteInventoryItems2(Options options);
    ~SpriteInventoryItems2() override;

    void showItems(const Item::List& rgitem, bool fAnew = false);
    double endOfOrders();  // 0 where there are none
    void updateWearingIndicators();
    void sellItem(const Ref<Item>& item);
    void executeItem(const Ref<Item>& item);  // without asking
    void replaceItem(const Ref<Item>& itemToReplace, const Ref<Item>& itemReplaceWith, bool fMaintainWearing);

    Item::List rgitemShowing;
    Invcap invcap;                                                        // how much room he has
    runtime::Weak<DialogMysteryBoxExecuteConfirmation> dialogMysteryBox;  // the newest
    const char* stkeyEmpty = "profile.inventory.category_empty";

private:
    void build(bool fShowSellButton);
    void buildOrders(Kprice kpriceToShow);
    void showSorted();
    void placeOrders();
    Ref<Item> listed(const Ref<Item>& item) const;  // that thing now: the list may have come anew below a dialog
    void removeItem(const Ref<Item>& item);         // from the list, and tells

    void takeOff(const Ref<Item>& item, bool fUnderwear = true);
    void putOn(const Ref<Item>& item);
    void onClothesChanged();
    void markCharms();
    void onTryOnTakeOff(EventTryOnTakeOff& event);

    // InventoryActions.cpp
    void onItemSold(EventItemSold& event);
    void sellForCrew(const Ref<Item>& item);
    void boxUp(const Ref<Item>& item);
    void onCancelMarket(EventCancelMarket& event);
    void cancelMarket(const Ref<Item>& item);
    void onCancelAnswer(EventCancelMarket& event);
    void onMarketCancelled(const Ref<Item>& item, bool fSuccess);
    void useItem(const Ref<Item>& item);
    bool fRefusesUse(const Item& item) const;
    void openMysteryBox(const Ref<Item>& item, bool fAtOnce);
    void openMagicBox(const Ref<Item>& item);
    void evolve(const Ref<Item>& item);
    void onEvolveChoice(const ParamsDoEvolveChoice& choice);

    const Options options_;
    Ref<ListboxItems> listboxItems_;
    Ref<SpriteCombobox> comboboxSort_;
    Ref<runtime::DisplayObject> labelSort_, labelEmpty_;
    const Kitemsort* order_;
    Ref<WaitBox> cancelling_;
    double tickCancelSent_ = 0;
};

}  // namespace zantalia
