#pragma once
#include <array>

namespace zantalia {

// The nine lines of both machines: the row on each reel, from the left. Row 0 is at the top.
inline constexpr std::array<std::array<int, 5>, 9> kSlotLines = {{{1, 1, 1, 1, 1},
                                                                  {0, 0, 0, 0, 0},
                                                                  {2, 2, 2, 2, 2},
                                                                  {0, 1, 2, 1, 0},
                                                                  {2, 1, 0, 1, 2},
                                                                  {0, 0, 1, 2, 2},
                                                                  {2, 2, 1, 0, 0},
                                                                  {1, 2, 1, 0, 1},
                                                                  {1, 0, 1, 2, 1}}};

}  // namespace zantalia
