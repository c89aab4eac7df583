#pragma once
#include "client/model/Item.h"

namespace zantalia {

// Sizes of an item's line, in pixels. Furniture needs a larger picture.
struct Itemmetrics {
    static constexpr int dyGap = 4;  // between two cells
    int dyLineItemHeight, dxdyMainIcon, xLabelName;

    static constexpr Itemmetrics of(bool fFurniture) {
        return fFurniture ? Itemmetrics{96, 86, 98} : Itemmetrics{56, 46, 58};
    }
    static Itemmetrics of(const Item& item) { return of(item.isFurniture()); }
};

}  // namespace zantalia
