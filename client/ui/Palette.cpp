#include "client/ui/Palette.h"

#include <algorithm>

#include "client/assets/Night.h"
#include "client/ui/Colors.h"

namespace zantalia {

std::uint32_t Palette::here(std::uint32_t color) {
    constexpr std::uint32_t kChanging[] = {
        Colors::Ink,        Colors::PlumDeep, Colors::Plum,        Colors::PlumLight,
        Colors::VioletDeep, Colors::Violet,   Colors::VioletLight, Colors::Lilac,
        Colors::LilacLight, Colors::Faded,    Colors::FadedDark};
    return std::ranges::find(kChanging, color) != std::end(kChanging) ? Night::color(color) : color;
}

}  // namespace zantalia
