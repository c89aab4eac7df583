#pragma once
#include "client/inventory/list/ListboxItems.h"
#include "client/model/ItemEvents.h"

namespace zantalia {

class MessageHandlerBuyItem;
class WaitBox;

// What somebody is about to buy, and the way to pay for all of it at once. Raises "cart_changed", EventTryOnTakeOff,
// and EventBuyItems once the server has answered.
class SpriteCart : public runtime::Sprite {
public:
    static constexpr char CART_CHANGED[] = "cart_changed";
    static constexpr std::size_t kMostItems = 100;

    SpriteCart(const Ref<Player>& player, int width, int height);
    ~SpriteCart() override;

    void add(const Ref<Item>& item);
    const Item::List& items() const { return items_; }
    int computeTotalCoins() const;
    int computeTotalGems() const;
    void buy();

private:
    void showItems();
    void onAnswer(EventBuyItems& event);
    void end();

    Ref<Player> player_;
    Ref<ListboxItems> list_;
    Ref<runtime::DisplayObject> empty_;
    Ref<MessageHandlerBuyItem> handler_;
    Ref<WaitBox> paying_;
    Item::List items_;
};

}  // namespace zantalia
