#pragma once
#include <array>
#include <cstdint>

namespace zantalia {

// Items of the casino world that are given and eaten.
struct GiftConstantsQV {
    static constexpr std::array<std::int32_t, 3> rgitemidEliteFood = {12001357, 12001360, 12001363};
};

}  // namespace zantalia
