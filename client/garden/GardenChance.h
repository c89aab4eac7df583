#pragma once
#include <random>

namespace zantalia {

// Anything from the first number up to the second one.
inline double gardenChance(double from = 0, double to = 1) {
    static std::minstd_rand random(std::random_device{}());
    return std::uniform_real_distribution(from, to)(random);
}

}  // namespace zantalia
