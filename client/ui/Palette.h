#pragma once
#include <cstdint>

namespace zantalia {

// The colours of the palette (Colors) as the world that runs has them: plum and violet are blue and green in the sister
// world. Any other colour is meant, and stays.
struct Palette {
    static std::uint32_t here(std::uint32_t color);
};

}  // namespace zantalia
