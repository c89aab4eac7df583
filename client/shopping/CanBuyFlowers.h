#pragma once

namespace zantalia {

// Whether the garden that the player is in has room for another flower.
struct CanBuyFlowers {
    static inline bool fBuyable = true;
};

}  // namespace zantalia
