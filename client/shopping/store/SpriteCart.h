#pragma once
#include <set>

#include "client/inventory/list/ListboxItems.h"
#include "client/model/ItemEvents.h"
#include "client/shopping/store/Outft.h"
#include "client/shopping/store/StoreItems.h"

namespace zantalia {

class MessageHandlerBuyItem;
struct ParamsGetItemInfo;
class WaitBox;

// What somebody is about to buy, and the way to pay for all of it at once; below it what he has only tried on. Raises
// "cart_changed", "prices_changed" in place of paying, EventTryOnTakeOff, and "bought" while items() are those that he
// has paid for.
class SpriteCart : public runtime::Sprite {
public:
    static constexpr char CART_CHANGED[] = "cart_changed", PRICES_CHANGED[] = "prices_changed", BOUGHT[] = "bought";

    SpriteCart(const StoreSettings& store, const Ref<Player>& player, const Ref<Outft>& outft, int width, int height);
    ~SpriteCart() override;

    bool add(const Ref<Item>& item);  // false: it says why not
    void noteSeen(const Ref<Item>& item) { seen_[item->getItemID()] = item; }
    void updateWearingList();
    void showWearingList();  // when the cart comes: what could go in lies open
    const Item::List& items() const { return items_; }
    int computeTotalCoins() const;
    int computeTotalGems() const;
    void buy();
    void lookForBought();  // with each news of what he owns

private:
    std::string unfinished() const;
    void lookForOlder();
    void fillAgain(ParamsGetItemInfo& chosen);
    void showItems();
    void tellTotal();
    void check();
    void askAbout(std::size_t first);
    void pay();
    void onAnswer(EventBuyItems& event);
    void take(std::vector<OwnedThing> bought, bool fAll);

    void buildWearingList(int width, int height);

    const StoreSettings store_;
    const Ref<Player> player_;
    const Ref<Outft> outft_;
    Ref<ListboxItems> list_, wearing_;  // the second may be none
    std::map<int, Ref<Item>> seen_;
    Ref<LocaleTextField> empty_;
    Ref<MessageHandlerBuyItem> handler_;
    Ref<WaitBox> paying_;
    std::set<int> had_;     // his things before he paid
    bool fUnsure_ = false;  // whether that has worked
    Item::List items_;
    std::pair<int, int> read_;  // coins and gems, as the player last read them
};

}  // namespace zantalia
