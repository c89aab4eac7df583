#pragma once
#include "client/inventory/list/ListboxItems.h"
#include "client/model/Mys.h"
#include "client/shopping/Buyer.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Timer.h"

namespace zantalia {

struct ParamsGetItemInfo;

// A shop with a splash screen at its door and days of its own. Raises "close".
class SpecialShop : public runtime::Sprite {
public:
    struct Look {
        const char* words;   // of its texts: "store.mystery"
        const char* splash;  // art
        int width, height;
        KshoppingMethod kshoppingmethod;
        bool fOffers = true;          // each for a while only; else what it sells stays
        bool fSubtext = false;        // a line of its own on the splash screen
        const char* badge = nullptr;  // beside its name
    };
    explicit SpecialShop(const Look& look);

protected:
    // Asks for what is sold; one of the others comes with the answer.
    virtual void ask() = 0;
    void showGoods(const Item::List& goods);  // at the prices that they have there
    void showOffers(std::vector<Ref<Mys>> rgmys);
    Player& player() const { return *player_; }

private:
    // Of the club's offers each has its own price and number, whatever its colour.
    bool fCombines() const { return look_.kshoppingmethod != KshoppingMethod::PlatinumStore; }
    void onItems(ParamsGetItemInfo* params);
    void makeList();
    void showDoor();
    void enter();
    void everyMinute();
    void buy(const Ref<Item>& item);

    const Look look_;
    Ref<Player> player_;
    Ref<runtime::Sprite> splash_;
    Ref<SpriteButtonText> buttonShop_;
    Ref<ListboxItems> list_;
    std::vector<int> rgitemid_;
    std::vector<Ref<Mys>> rgmys_;
    Ref<Buyer> buyer_ = runtime::make<Buyer>();
    Ref<runtime::Timer> clock_;
    bool fEntered_ = false;
};

}  // namespace zantalia
