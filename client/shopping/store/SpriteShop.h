#pragma once
#include "client/inventory/SpriteCategories.h"
#include "client/inventory/list/ListboxItems.h"
#include "client/shopping/store/StoreItems.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

// The shelves of a store: categories as tiles, and the goods of the chosen one. Raises EventAddToCart and
// EventTryOnTakeOff.
class SpriteShop : public runtime::Sprite {
public:
    SpriteShop(const Kstore& kstore, const Ref<Player>& player, int width, int height, OwnedTest owned);
    void showAgain();  // what was sold or bought has changed the shelves
    void updateOwnedIndicators() { list_->updateOwnedIndicators(); }
    void updateWearingIndicators() { list_->updateWearingIndicators(); }

private:
    void showCategories();
    void showCategory(const Ref<Catg>& catg);
    void showGoods();

    const Kstore& kstore_;
    const Ref<Player> player_;
    const int width_;
    Catg::List roots_;
    Ref<StoreItems> goods_;
    Ref<ScrollableTabPane> categories_;
    Ref<ListboxItems> list_;
    Ref<runtime::Sprite> head_;
    Ref<runtime::DisplayObject> note_;
    Ref<Catg> catg_;
    bool fShown_ = false;
};

}  // namespace zantalia
