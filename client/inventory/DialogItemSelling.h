#pragma once
#include "client/inventory/InventoryEvents.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class Player;
class RadioGroup;

// Sells a thing: to the store at once, or by way of the marketplace, for coins or for something else. Raises
// EventItemSold.
class DialogItemSelling : public DialogBase2 {
public:
    // `lost`: what else goes with it.
    DialogItemSelling(const Player& player, Ref<Item> item, const FString& lost = {});

private:
    enum Way { kStore, kMarket, kTrade };
    void addWay(Way way, const FString& label, const Ref<runtime::DisplayObject>& beside);
    void addMarket();
    void showLastPrice();
    void onSell();
    void offer(const Ksaletype& ksaletype, int price, const std::string& wish);

    Ref<Item> item_;
    Ref<RadioGroup> ways_;
    Ref<LocaleTextField> price_, wish_, lastPrice_;
    int nextRow_;
};

}  // namespace zantalia
