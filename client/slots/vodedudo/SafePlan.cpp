#include "client/slots/vodedudo/SafePlan.h"

#include <algorithm>

namespace zantalia {

SafeDigit::SafeDigit(int tries, std::minstd_rand& chance) : value(int(chance() % 10)), tries_(std::clamp(tries, 1, 3)) {
    fHigher = value < 5;
    (fHigher ? min : max) = fHigher ? value + 1 : value - 1;
}

bool SafeDigit::attempt(int guess, std::minstd_rand& chance) {
    value = guess;
    if (--tries_ <= 0) return true;
    const int room = 1 << (tries_ - 1);
    fHigher = chance() % 2;
    const bool fFits = fHigher ? max - (value + 1) >= room : value - 1 - min >= room;
    if (!fFits) fHigher = value - min <= max - value;
    (fHigher ? min : max) = fHigher ? value + 1 : value - 1;
    return false;
}

std::vector<int> planSafe(int rank, std::minstd_rand& chance) {
    std::vector<int> plan(rank > 0 ? 5 : 4, 1);
    for (int extra = kSafeTries - int(plan.size()) + (rank < 2); extra > 0;) {
        int& tries = plan[chance() % plan.size()];
        if (tries > 2) continue;
        ++tries;
        --extra;
    }
    plan.resize(5, 1);
    return plan;
}

}  // namespace zantalia
