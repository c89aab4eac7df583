#pragma once
#include <array>
#include <cstdint>

namespace zantalia {

// The kinds of inventory. Both kinds of furniture travel in one list.
enum class Kinventory { Personal, Condo, Garden };
inline constexpr std::array rgkinventory = {Kinventory::Personal, Kinventory::Condo, Kinventory::Garden};
constexpr bool fFurniture(Kinventory kinventory) {
    return kinventory != Kinventory::Personal;
}

// How much a player holds and how much he may.
struct Invcap {
    std::int32_t citemPersonalUsed = 0, citemPersonalMax = 0;
    std::int32_t citemCondoUsed = 0, citemCondoMax = 0;
    std::int32_t cphotoUsed = 0, cphotoMax = 0;
};

}  // namespace zantalia
