#pragma once
#include "client/model/Item.h"
#include "client/ui/SpriteListboxLazy.h"

namespace zantalia {

// A grid of few things, of which one is chosen. Raises "simple_shop_selection".
class SpriteSimpleShop : public runtime::Sprite {
public:
    static constexpr char SELECTION[] = "simple_shop_selection";

    SpriteSimpleShop(int width, int height, int duCell = 98);

    // Calls back once they show; what the world doesn't know is left out.
    void showItemIds(const std::vector<int>& rgitemid, const runtime::Callback<void()>& onShown);
    bool fEmpty() const { return cells_.empty(); }
    Item* itemSelected() const { return selected_ < 0 ? nullptr : cells_[selected_].item.get(); }
    void setItemidSelected(int itemid);

private:
    struct Cell {
        Ref<Item> item;
        Ref<Lazyimg> image;
    };
    Ref<runtime::Sprite> build(const Item& item, bool fSelected) const;
    void select(int index);

    int duCell_, selected_ = -1;
    Ref<SpriteListboxLazy> list_;
    std::vector<Cell> cells_;
};

}  // namespace zantalia
