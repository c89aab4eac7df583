#include "runtime/Chance.h"

#include <gtest/gtest.h>

#include <string>

namespace runtime {
namespace {

template <class Source>
std::string drawn() {
    Source source(7);
    std::string all;
    for (int end : {2, 6, 100, 1000000}) all += std::to_string(Chance::below(end, source)) + " ";
    all += std::to_string(Chance::part(source)) + " ";
    for (int i = 0; i < 5; ++i) all += std::to_string(Chance::weighted({1, 0, 2.5, 4}, source));
    for (std::string cards : {"", "a", "abcdefgh", "abcdefghi"}) {
        Chance::shuffle(cards, source);
        all += " " + cards;
    }
    return all;
}

// With every compiler, on every device: or the evenings would tell something else there.
TEST(Chance, DrawsTheSameEverywhere) {
    EXPECT_EQ(drawn<std::minstd_rand>(), "0 3 20 241333 0.327828 32333  a eahdbgcf cfbdhiaeg");
    EXPECT_EQ(drawn<std::mt19937_64>(), "1 5 11 891913 0.141272 03323  a ahgdcfbe aebcdfghi");
}

}  // namespace
}  // namespace runtime
