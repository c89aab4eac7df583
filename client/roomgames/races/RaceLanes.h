#pragma once
#include <array>

#include "runtime/Geometry.h"

namespace zantalia {

// Where the crabs run, from right to left, seen from the middle of the room's upper edge.
struct RaceLanes {
    static constexpr std::array<double, 6> kY = {311, 362, 413, 466, 521, 577};
    static constexpr std::array<double, 6> kFinishX = {-351, -370, -394, -415, -435, -458};

    static runtime::Point getStart(int lane) { return {84.0 - 5 * lane, kY.at(std::size_t(lane))}; }
    static runtime::Point getEnd(int lane) { return {kFinishX.at(std::size_t(lane)), kY.at(std::size_t(lane))}; }
};

}  // namespace zantalia
