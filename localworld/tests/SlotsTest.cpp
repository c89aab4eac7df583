#include "localworld/games/SlotRules.h"

#include <gtest/gtest.h>

#include "client/slots/SlotLines.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

using zantalia::kSlotLines;
constexpr int kPearl = 13;

const std::string& contentFolder() {
    static const std::string folder = runtime::Files::shippedFolder() + "/../content";
    return folder;
}

// What docs/slots.md says, of 30 million spins. Here are fewer, with room for chance.
TEST(SlotRulesTest, TheOddsAreThoseThatWeSay) {
    struct Said {
        double back, winEvery, bonusEvery;
    };
    const Said said[] = {{0.969, 2.4, 96}, {0.971, 3.4, 126}};
    const std::vector<SlotRules> machines = SlotRules::read(contentFolder());
    ASSERT_EQ(machines.size(), 2u);
    for (std::size_t i = 0; i < machines.size(); ++i) {
        constexpr int kPlays = 2000000;
        SlotRules::Chance chance(20);
        double back = 0, wins = 0, bonuses = 0;
        int pearls = 0;
        for (int n = 0; n < kPlays; ++n) {
            const SlotRules::Play play = machines[i].play(chance);
            double paid = play.bonus ? play.bonus->pays * play.bonus->times : 0;
            for (const SlotRules::Spin& spin : play.spins) {
                paid += spin.pays();
                pearls += spin.count(kPearl);
            }
            for (; pearls >= SlotRules::kPearlsNeeded; pearls -= SlotRules::kPearlsTaken) {
                paid += machines[i].crack(chance).pays;
            }
            back += paid;
            wins += paid > 0;
            bonuses += play.bonus.has_value();
        }
        EXPECT_NEAR(back / kPlays / kSlotLines.size(), said[i].back, 0.03) << machines[i].name();
        EXPECT_NEAR(kPlays / wins, said[i].winEvery, 0.1) << machines[i].name();
        EXPECT_NEAR(kPlays / bonuses, said[i].bonusEvery, 4) << machines[i].name();
    }
}

}  // namespace
}  // namespace localworld
