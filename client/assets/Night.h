#pragma once
#include <cstdint>
#include <string_view>

#include "runtime/Movie.h"
#include "runtime/Pixels.h"

namespace zantalia {

// The sister world is two in the morning: what is plum or violet elsewhere is blue and green there, by its lightness.
// Gold and red stay, and so do people and what they own.
namespace Night {

// What lies at an address as it looks in the world that runs.
runtime::MoviePtr movie(runtime::MoviePtr drawn, std::string_view address);
void picture(runtime::Pixels& pixels, std::string_view address);
std::uint32_t color(std::uint32_t color);

}  // namespace Night
}  // namespace zantalia
