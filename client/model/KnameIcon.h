#pragma once
#include <array>
#include <cstdint>

namespace zantalia {

// A sign that members may wear beside their names.
struct KnameIcon {
    std::uint32_t dbvalue;  // 0 stands for none
    bool fPlatinumOnly;

    // In the order in which they are shown.
    static constexpr std::array<KnameIcon, 24> rgknameicon() {
        constexpr std::uint32_t kResidents = 16;
        std::array<KnameIcon, 24> icons{};
        for (std::uint32_t i = 0; i < icons.size(); ++i) icons[i] = {i + 1, i >= kResidents};
        return icons;
    }
};

}  // namespace zantalia
