#pragma once
#include "client/party/wizard/SpritePanelBase.h"

namespace zantalia {

class SpriteCombobox;
class SpriteMoney;
class SpriteSimpleShop;

// Last, for charm parties: what does each guest pay?
class SpritePanelEntranceFee : public SpritePanelBase {
public:
    SpritePanelEntranceFee(int width, int height);
    int getTotalPrice() const;  // in gems
    void updateEventMessage(PartyWish& wish) override;

private:
    void onShown();
    int count() const;
    void showTotal();

    Ref<SpriteSimpleShop> shop_;
    Ref<SpriteCombobox> count_;
    Ref<runtime::DisplayObject> labelTotal_;
    Ref<SpriteMoney> total_;
};

}  // namespace zantalia
