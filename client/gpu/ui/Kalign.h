#pragma once
#include "client/ui/Layr.h"

namespace zantalia {

// How a style aligns what it lays out, across or down.
struct Kalign {
    Layr::Krefpt krefpt;

    static const Kalign Left, Right, Center, Top, Bottom;
    bool operator==(const Kalign&) const = default;
};

inline constexpr Kalign Kalign::Left{Layr::Left};
inline constexpr Kalign Kalign::Right{Layr::Right};
inline constexpr Kalign Kalign::Center{Layr::Center};
inline constexpr Kalign Kalign::Top{Layr::Top};
inline constexpr Kalign Kalign::Bottom{Layr::Bottom};

}  // namespace zantalia
