#include "client/profile/ProfileLayoutSimple.h"

#include <algorithm>
#include <stdexcept>

#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileSettings.h"

namespace zantalia {

static constexpr LayoutSlot kSlots[ProfileLayoutSimple::numSlots] = {
    {ProfileDisplay::MODAL_SLOT, 98, 68, 877, 0, LayoutSlot::kListV, Layr::Top, 10},
    {ProfileDisplay::NAV_SLOT, 0, 42, 98, 400, LayoutSlot::kListV, Layr::Top, 9, 4, 4},
    {ProfileDisplay::CONTENT_TITLE_SLOT, 103, 42, 158, 26, LayoutSlot::kListH, Layr::Left, 8},
    {ProfileDisplay::TAB_SLOT, 972, 41, 719, 26, LayoutSlot::kListH, Layr::Right, 7, 4, 2},
    {ProfileDisplay::FEATURES_SLOT, 976, 5, 290, 30, LayoutSlot::kListH, Layr::Right, 6},
    {ProfileDisplay::X_SLOT, 888, 8, 0, 0, LayoutSlot::kListH, Layr::Right, 5, 8},
    {ProfileDisplay::TITLE_SLOT, 17, 0, 0, 0, LayoutSlot::kListH, Layr::Left, 4},
    {ProfileDisplay::UPPER_AVATAR_SLOT, 78, 84, 0, 0, LayoutSlot::kListV, Layr::Top, 3},
    {ProfileDisplay::CONTENT_SLOT, 98, 68, 877, 0, LayoutSlot::kListH, Layr::Left, 2},
    {ProfileDisplay::BUTTONS_SLOT, 103, -1, 300, 30, LayoutSlot::kListH, Layr::Left, 1, 5, 1},
    {ProfileDisplay::LOWER_AVATAR_SLOT, 78, 84, 0, 0, LayoutSlot::kListV, Layr::Top, 0},
};

// How high the page is, and where it ends, depends on the device.
LayoutSlot ProfileLayoutSimple::getSlot(std::string_view name) {
    const auto found = std::ranges::find(kSlots, name, &LayoutSlot::name);
    if (found == std::end(kSlots)) throw std::invalid_argument("unknown slot");
    LayoutSlot slot = *found;
    const int height = ProfileSettings::contentHeight();
    if (name == ProfileDisplay::CONTENT_SLOT || name == ProfileDisplay::MODAL_SLOT) slot.height = height;
    if (name == ProfileDisplay::BUTTONS_SLOT || name == ProfileDisplay::FEATURES_SLOT) {
        slot.y += ProfileSettings::kContentY + height;
    }
    return slot;
}

}  // namespace zantalia
