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

    Ref<FurnitureItem> m_nest;
    Ref<Hatchling> m_critter;
    Sold m_onSold;
    Kept m_onKept;
    Ref<HelperBuyItem> m_purchase;
    Ref<Item> m_pixiePetItem;
    double m_y = 0;
};

}  // namespace zantalia
