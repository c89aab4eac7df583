#pragma once

namespace localworld {
class World;
}

// The language that players who read long words have: 40 % longer than the English ones.
inline constexpr const char* kLongLanguage = "de";
// This world's players have translated everything into it.
void translateAll(localworld::World& world);
