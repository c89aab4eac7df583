#pragma once
#include <string_view>

#include "client/ui/Layr.h"

namespace zantalia {

// A place of the profile's frame, in units of the 2D stage, and how things line up in it.
struct LayoutSlot {
    enum Style { kListV, kListH, kCenter = 3 };

    std::string_view name;
    int x, y, width, height;
    Style style;
    Layr::Krefpt ref;
    int depth;  // the frame's layer, 10 on top
    int xMargin = 0, yMargin = 0;
};

class ProfileLayoutSimple {
public:
    static constexpr int numSlots = 11;
    static LayoutSlot getSlot(std::string_view name);  // throws for an unknown one
};

}  // namespace zantalia
