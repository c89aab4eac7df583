#pragma once
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class SpriteBuyItems;

// Offers a given set of items. Closes after a purchase, and raises EventBuyItemComplete.
class DialogBuyItemsBase : public DialogBase2 {
public:
    struct Words {
        FString title, buttonBuy;
    };
    // dyExtraSpace stays free above the list.
    DialogBuyItemsBase(const Words& words, Player& player, const std::vector<int>& rgitemid, bool fShowRelatedItems,
                       const Purchase& purchase, int dyExtraSpace = 0);
    ~DialogBuyItemsBase() override;

    const Ref<SpriteBuyItems>& spriteBuyItems() const { return spriteBuyItems_; }

protected:
    virtual void onBuyItemComplete(EventBuyItemComplete& event);

private:
    Ref<SpriteBuyItems> spriteBuyItems_;
};

// What somebody wears, or lacks for an outfit, to be bought at once.
class DialogQuickShop : public DialogBuyItemsBase {
public:
    DialogQuickShop(Player& player, const std::vector<int>& rgitemid, bool fShowRelatedItems = true,
                    const Purchase& purchase = {}, const FString& title = {});
};

}  // namespace zantalia
