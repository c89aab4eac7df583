#include "client/slots/vodedudo/DrawerDeck.h"

#include "runtime/Chance.h"

namespace zantalia {

static double choose(int of, int taken) {
    double ways = 1;
    for (int i = 0; i < taken; ++i) ways = ways * (of - i) / (i + 1);
    return ways;
}

std::vector<int> DrawerDeck::deal(int picks, int sum, std::minstd_rand& chance) {
    constexpr int kHeld[] = {7, 8, 6, 4};
    std::vector<std::vector<int>> mixes;  // how many of each kind are among the picks
    std::vector<double> ways;
    for (int one = 0; one <= kHeld[1]; ++one) {
        for (int two = 0; two <= kHeld[2]; ++two) {
            for (int three = 0; three <= kHeld[3]; ++three) {
                const int none = picks - one - two - three;
                const int pays = kPays[1] * (one / 2) + kPays[2] * (two / 2) + kPays[3] * (three / 2);
                if (none < 0 || none > kHeld[0] || pays != sum) continue;
                mixes.push_back({none, one, two, three});
                ways.push_back(
                    choose(kHeld[0], none) * choose(kHeld[1], one) * choose(kHeld[2], two) * choose(kHeld[3], three));
            }
        }
    }
    if (mixes.empty()) return {};
    const auto& mix = mixes[runtime::Chance::weighted(ways, chance)];
    std::vector<int> picked, rest;
    for (int kind = 0; kind < 4; ++kind) {
        picked.insert(picked.end(), mix[kind], kind);
        rest.insert(rest.end(), kHeld[kind] - mix[kind], kind);
    }
    runtime::Chance::shuffle(picked, chance);
    runtime::Chance::shuffle(rest, chance);
    picked.insert(picked.end(), rest.begin(), rest.end());
    return picked;
}

}  // namespace zantalia
