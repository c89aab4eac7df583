#pragma once
#include <algorithm>

namespace zantalia {

// How lucky a charm is: by its price in gems, a box of food a little less.
constexpr int charmStars(int gems, bool fFoodBox) {
    constexpr int kFrom[] = {1, 5, 10, 20, 40};
    const int stars = int(std::ranges::count_if(kFrom, [&](int from) { return gems >= from; }));
    return std::max(1, stars - fFoodBox);
}

}  // namespace zantalia
