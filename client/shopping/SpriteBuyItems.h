#pragma once
#include "client/shopping/HelperBuyItem.h"
#include "runtime/Sprite.h"

namespace zantalia {

class EventReceivedRelatedItems;
class LocaleTextField;
class MessageHandlerDialogBuyItems;
class SpriteListbox;
struct ParamsGetItemInfo;

// A short list of items, each with its price and a button to buy it. Raises EventBuyItemComplete after each purchase
// that the server answered.
class SpriteBuyItems : public runtime::Sprite {
public:
    SpriteBuyItems(int dxWidth, int dyHeight, const FString& stButtonBuy, Player& player, std::vector<int> rgitemid,
                   bool fShowRelatedItems, Purchase purchase);
    ~SpriteBuyItems() override;

    int listboxItemCount() const;

protected:
    virtual void buy(const Item& item);
    // More than its price that one should know; none for most.
    virtual FString noteFor(const Item&) const { return {}; }

private:
    void onRelatedItems(EventReceivedRelatedItems& event);
    void requestItems();
    void onReceivedItemInfo(ParamsGetItemInfo* params);
    void onPurchaseOver();

    FString stButtonBuy_;
    Ref<Player> player_;
    const int dyHeight_;
    std::vector<int> rgitemid_;
    Purchase purchase_;
    Ref<SpriteListbox> listbox_;
    Ref<LocaleTextField> labelLoading_;
    Ref<MessageHandlerDialogBuyItems> handler_;
    std::size_t cEventCount_ = 0;                       // answers still awaited
    std::map<int, std::vector<int>> mpitemid_related_;  // the looks of each item, itself first
    Ref<HelperBuyItem> helperBuyItem_;
};

}  // namespace zantalia
