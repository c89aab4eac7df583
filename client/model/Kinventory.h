#pragma once
#include <array>
#include <cstdint>

namespace zantalia {

// The kinds of inventory. Both kinds of furniture travel in one list.
enum class Kinventory { Personal, Condo, Garden };
inline constexpr std::array rgkinventory = {Kinventory::Personal, Kinventory::Condo, Kinventory::Garden};
constexpr bool fFurniture(Kinventory kinventory) { return kinventory != Kinventory::Personal; }

}  // namespace zantalia
