#include "client/profile/ProfileLayoutSimple.h"

#include <algorithm>
#include <stdexcept>

#include "client/profile/ProfileDisplay.h"

namespace zantalia {

static constexpr LayoutSlot kSlots[ProfileLayoutSimple::numSlots] = {
    {ProfileDisplay::MODAL_SLOT, 98, 68, 877, 477, LayoutSlot::kListV, Layr::Top, 10},
    {ProfileDisplay::NAV_SLOT, 0, 42, 98, 400, LayoutSlot::kListV, Layr::Top, 9, 4, 4},
    {ProfileDisplay::CONTENT_TITLE_SLOT, 103, 42, 158, 26, LayoutSlot::kListH, Layr::Left, 8},
    {ProfileDisplay::TAB_SLOT, 972, 41, 719, 26, LayoutSlot::kListH, Layr::Right, 7, 4, 2},
    {ProfileDisplay::FEATURES_SLOT, 976, 550, 290, 30, LayoutSlot::kListH, Layr::Right, 6},
    {ProfileDisplay::X_SLOT, 888, 8, 0, 0, LayoutSlot::kListH, Layr::Right, 5, 8},
    {ProfileDisplay::TITLE_SLOT, 17, 0, 0, 0, LayoutSlot::kListH, Layr::Left, 4},
    {ProfileDisplay::UPPER_AVATAR_SLOT, 78, 84, 0, 0, LayoutSlot::kListV, Layr::Top, 3},
    {ProfileDisplay::CONTENT_SLOT, 98, 68, 877, 477, LayoutSlot::kListH, Layr::Left, 2},
    {ProfileDisplay::BUTTONS_SLOT, 103, 544, 300, 30, LayoutSlot::kListH, Layr::Left, 1, 5, 1},
    {ProfileDisplay::LOWER_AVATAR_SLOT, 78, 84, 0, 0, LayoutSlot::kListV, Layr::Top, 0},
};

const LayoutSlot& ProfileLayoutSimple::getSlot(std::string_view name) {
    const auto slot = std::ranges::find(kSlots, name, &LayoutSlot::name);
    if (slot == std::end(kSlots)) throw std::invalid_argument("unknown slot");
    return *slot;
}

}  // namespace zantalia
