#pragma once
#include <vector>

#include "client/garden/Hatchling.h"
#include "client/shopping/HelperBuyItem.h"
#include "client/ui/SpriteModal.h"

namespace zantalia {

// What to do with a critter: sell it, or keep it as a pet if there is one of its kind.
class DialogSellCritter : public SpriteModal {
public:
    static constexpr int kWidth = 345, kHeight = 405, kLeft = 16;
    using Sold = runtime::Callback<void(const std::vector<Ref<Hatchling>>&)>;
    using Kept = runtime::Callback<void()>;

    DialogSellCritter(const Ref<FurnitureItem>& nest, const Ref<Hatchling>& critter, Sold onSold, Kept onKept);
    ~DialogSellCritter() override;

private:
    void addLine(const FString& text, bool fGems);
    void addButtons(double y, bool fSells);
    void share();
    void showPet(const Ref<Item>& pet);
    void onClickSell();
    void onClickBuy();
    void onPetBought(EventBuyItemComplete& event);

    Ref<FurnitureItem> nest_;
    Ref<Hatchling> critter_;
    Sold onSold_;
    Kept onKept_;
    Ref<HelperBuyItem> purchase_;
    Ref<Item> pixiePetItem_;
    double y_ = 0;
};

}  // namespace zantalia
