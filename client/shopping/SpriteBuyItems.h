#pragma once
#include "client/shopping/HelperBuyItem.h"
#include "runtime/Sprite.h"

namespace zantalia {

class ItemVariations;
class ListboxItems;
class LocaleTextField;
struct ItemLooks;

// A short list of things, to be bought at once. Raises EventBuyItemComplete after each purchase that the server
// answered.
class SpriteBuyItems : public runtime::Sprite {
public:
    SpriteBuyItems(int width, int height, const FString& buttonBuy, Player& player, const std::vector<int>& rgitemid,
                   bool fShowRelatedItems, Purchase purchase);
    ~SpriteBuyItems() override;

    int listboxItemCount() const;

    bool fWishes = false;  // one can put them on the wishlist instead

protected:
    virtual void buy(const Item& item);
    // More than its price that one should know; none for most.
    virtual FString noteFor(const Item&) const { return {}; }

private:
    void showThings(const std::vector<ItemLooks>* things);
    void onPurchaseOver();

    const Ref<Player> player_;
    const int dxWidth_, dyHeight_;
    const FString buttonBuy_;
    const Purchase purchase_;
    const Ref<LocaleTextField> loading_;
    Ref<ListboxItems> list_;
    const Ref<ItemVariations> variations_;
    Ref<HelperBuyItem> helperBuyItem_;
};

}  // namespace zantalia
