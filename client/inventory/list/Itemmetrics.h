#pragma once
#include "client/model/Item.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

// Sizes of an item's line, in pixels. Furniture needs the largest picture.
struct Itemmetrics {
    static constexpr int dyGap = 4;  // between two cells
    int dyLineItemHeight, dxdyMainIcon, xLabelName;

    // The buttons below a chosen one.
    static int dyButton() { return TextHelper::isOnPhone() ? 64 : 34; }

    // Small ones stand alone in a box.
    static Itemmetrics of(const Item& item, bool fSmall) {
        return item.isFurniture() ? Itemmetrics{96, 86, 98}
               : fSmall           ? Itemmetrics{56, 46, 58}
                                  : Itemmetrics{84, 74, 86};
    }
};

}  // namespace zantalia
