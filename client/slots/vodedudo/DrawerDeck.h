#pragma once
#include <random>
#include <vector>

namespace zantalia {

// What lies in the 25 drawers: 7 times nothing, 8, 6 and 4 of the prizes. Two opened ones of a kind pay it.
class DrawerDeck {
public:
    static constexpr int kDrawers = 25;
    static constexpr int kPays[] = {0, 25, 50, 100};  // a pair, times the bet per line

    // In an order in which the first `picks` pay just that sum. Each such order is equally likely; empty when none is.
    static std::vector<int> deal(int picks, int sum, std::minstd_rand& chance);
};

}  // namespace zantalia
