#pragma once
#include <array>

namespace zantalia {

// The nine lines of both machines: the row on each reel, from the left. Row 0 is at the top.
inline constexpr std::array<std::array<int, 5>, 9> kSlotLines = {
    {{1, 1, 1, 1, 1},
     {0, 0, 0, 0, 0},
     {2, 2, 2, 2, 2},
     {0, 1, 2, 1, 0},
     {2, 1, 0, 1, 2},
     {0, 0, 1, 2, 2},
     {2, 2, 1, 0, 0},
     {1, 2, 1, 0, 1},
     {1, 0, 1, 2, 1}}};
// So far towards the middle row each is drawn, that lines with the same fields stay apart.
inline constexpr std::array<int, 9> kSlotLineOffsets = {0, -6, -6, 6, 6, -18, -18, 18, 18};

}  // namespace zantalia
