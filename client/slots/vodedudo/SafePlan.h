#pragma once
#include <random>
#include <vector>

namespace zantalia {

// One number of the safe. It is found at the last of its planned tries, whatever one enters; until then each answer
// leaves enough numbers for the rest.
class SafeDigit {
public:
    SafeDigit(int tries, std::minstd_rand& chance);
    bool attempt(int value, std::minstd_rand& chance);  // true: found

    int value, min = 0, max = 9;
    bool fHigher;  // the clue

private:
    int tries_;
};

inline constexpr int kSafeTries = 8;
// How many tries each number takes. They suffice for 3, 4 or all 5, by the rank of the prize.
std::vector<int> planSafe(int rank, std::minstd_rand& chance);

}  // namespace zantalia
