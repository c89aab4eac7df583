#pragma once
#include "client/inventory/list/ItemListEvents.h"
#include "client/inventory/list/SpriteItemLine.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// Opens below a chosen item: its looks, and what can be done with it. Raises EventItemColorVariationClick.
class SpriteExpanderRegular : public runtime::Sprite {
public:
    struct Actions {
        Btncontrol::Function addCoin, addGem, equip, execute, evolve;
    };
    SpriteExpanderRegular(const ItemCellContent& content, const Ref<Item>& itemShown, int width,
                          const Actions& actions);

    int dyHeight() const { return height_; }
    int dyButtonsAdd() const;  // of the row below the others that buys, if there is one
    int dxLastRow() const { return dxLastRow_; }

    // Only those that fit the item and the list are there.
    Ref<SpriteButton> buttonAddToCartCoin, buttonAddToCartGem;
    Ref<SpriteButtonText> buttonEquip, buttonExecute, buttonEvolve;

private:
    void addLooks(const ItemCellContent& content, const Item& itemShown, int width);
    void makeButtonsAdd(const ItemCellContent& content, const Ref<Item>& itemShown, const Actions& actions);
    void makeButtonsUse(const StyListboxItems& sty, const Item& itemShown, const Actions& actions);
    void addRow(const std::vector<Ref<runtime::DisplayObject>>& buttons);

    int height_ = 0, dxLastRow_ = 0;
};

// The offers of one thing, the cheapest first: who sells it, for how much. What isn't offered yet only has the button
// that adds it. Raises EventBuyMarketClick.
class SpriteExpanderMarket : public runtime::Sprite {
public:
    SpriteExpanderMarket(int width, const Item::List& rgitem, const std::optional<FString>& buttonAdd);
    int dyHeight() const { return height_; }

private:
    void addOffer(const Ref<Item>& item, int width, const std::optional<FString>& buttonAdd);

    int height_ = 0;
};

}  // namespace zantalia
