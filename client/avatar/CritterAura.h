#pragma once
#include <cstdint>

namespace zantalia {

// The glow around special items.
class CritterAura {
public:
    // The same for all who have that item; 0: no glow.
    static std::uint32_t getColor(int itemid) {
        constexpr std::uint32_t colors[] = {0xFFC857, 0x7CE0D3, 0xE8789A, 0x8FB7FF, 0xB58CFF};
        return itemid > 0 ? colors[itemid % 5] : 0;
    }
};

}  // namespace zantalia
