#pragma once
#include "client/core/localization/LString.h"
#include "client/model/CacheInventory.h"
#include "client/model/Item.h"
#include "client/model/ShopMessages.h"
#include "runtime/Sprite.h"

namespace zantalia {

class LocaleTextField;
class SpriteButtonText;

// One side of a trade: things, perhaps coins, and what it is worth. Where it can be changed, things go in and out.
class SpriteOfferPanel : public runtime::Sprite {
public:
    struct Options {
        FString title;
        Item::List rgitem = {};
        bool fEditable = false;
        bool fCoins = false;  // has a field for them
        int ccoin = 0;
        runtime::Callback<void()> onChanged = {};
    };
    static constexpr int kHead = 30, kThingRow = 50, kFoot = 60, kHeight = kHead + kMostTraded * kThingRow + kFoot;

    SpriteOfferPanel(const Ref<Player>& playerOwner, int width, Options options);

    const Item::List& rgitem() const { return options_.rgitem; }
    int ccoin() const;
    int ccoinTotal() const;  // by the market's average, coins included
    void setFWithinRange(bool fWithin);

private:
    void showThings();
    void addThing(const Ref<Item>& item, double y);
    void showPrices();
    void showTotal();
    void choose();
    bool isForOffer(const Item& item) const;
    void offer(const Item::List& all);  // what of it can go in
    void show(const Item::List& things);

    Ref<Player> owner_;
    const int width_;
    Options options_;
    Ref<runtime::Sprite> things_, prices_;
    Ref<LocaleTextField> total_, coins_;
    Ref<SpriteButtonText> add_;
    Ref<CacheInventory> inventory_;
};

}  // namespace zantalia
