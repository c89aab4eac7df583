/*
 * Checks the bonus games by playing them: drawers are dealt for many prizes and added up again,
 * the drawer game is clicked through on a stage, and safes are opened with random guesses. The
 * random numbers have a fixed seed, so a failure comes back in the next run.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "client/slots/vodedudo/DrawerDeck.h"
#include "client/slots/vodedudo/SafePlan.h"
#include "client/slots/vodedudo/VodedudoBonusGame.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

// What the pairs among the first drawers bring.
int paid(const std::vector<int>& deck, int picks) {
    int sum = 0;
    for (int kind = 1; kind < 4; ++kind) {
        // Whole division leaves an odd one out: three of a kind still make one pair. Kind 0 brings
        // nothing.
        sum += int(std::count(deck.begin(), deck.begin() + picks, kind)) / 2 * DrawerDeck::kPays[kind];
    }
    return sum;
}

TEST(SlotBonusTest, TheDrawersBringWhatWasWon) {
    std::minstd_rand chance(5);
    for (int picks = 10; picks <= 15; ++picks) {
        for (int sum = 75; sum <= 350; sum += 25) {
            const std::vector<int> deck = DrawerDeck::deal(picks, sum, chance);
            // Must hold before paid() reads the first picks of the deck.
            ASSERT_EQ(deck.size(), 25u) << picks << " " << sum;
            EXPECT_EQ(paid(deck, picks), sum);
            EXPECT_EQ(std::ranges::count(deck, 0), 7);
            EXPECT_EQ(std::ranges::count(deck, 3), 4);
        }
    }
    // A sum that ten picks can't bring gives an empty deck.
    EXPECT_TRUE(DrawerDeck::deal(10, 375, chance).empty());
}

// What a charm adds to the prize lies in no drawer.
struct DrawerTest : UiTest {};
TEST_F(DrawerTest, WhoeverWearsACharmOpensDrawersToo) {
    const auto game = stage2d()->addChild(runtime::make<VodedudoBonusGame>());
    game->update({.winnings = 10133, .betPerLine = 100});
    click(*SpriteHelper::getByName(game.get(), "spinWheel"));
    step(6000);
    // Counted from 0, this is the last of 25.
    EXPECT_TRUE(SpriteHelper::getByName(game.get(), "drawer24"));
}

// Whoever turns the dial, and to whatever number it allows.
TEST(SlotBonusTest, TheSafeOpensAsFarAsThePrizeGoes) {
    std::minstd_rand chance(5);
    for (int play = 0; play < 3000; ++play) {
        const int rank = play % 3;
        std::vector<SafeDigit> digits;
        for (int tries : planSafe(rank, chance)) digits.emplace_back(tries, chance);
        std::size_t found = 0;
        for (int left = 8; left > 0 && found < digits.size(); --left) {
            SafeDigit& digit = digits[found];
            // Guards the next line too: with max one below min it would divide by zero.
            ASSERT_LE(digit.min, digit.max);
            // A hit adds 1 and moves on to the next digit, a miss adds 0 and stays. Ranks 0, 1 and
            // 2 must find 3, 4 and 5 digits in eight attempts.
            found += digit.attempt(digit.min + int(chance() % unsigned(digit.max - digit.min + 1)), chance);
        }
        EXPECT_EQ(found, std::size_t(3 + rank));
    }
}

}  // namespace
}  // namespace zantalia
