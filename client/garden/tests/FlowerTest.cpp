#include <gtest/gtest.h>

#include <cmath>

#include "client/garden/EggStats.h"
#include "client/garden/FlowerDrawing.h"
#include "client/garden/FlowerFactory.h"
#include "client/garden/Hatchling.h"

namespace zantalia {
namespace {

TEST(FlowerTest, ACodeNamesPiecesColoursAndHabit) {
    constexpr int kCode = 173016254;
    EXPECT_EQ(FlowerCode::getFlowerHeadFromCode(kCode), "normal/flowers/flower3/flower");
    EXPECT_EQ(FlowerCode::getFlowerColorFromCode(kCode), 0xF9EEA5u);
    EXPECT_EQ(FlowerCode::getLeafHeadFromCode(kCode), "normal/leaves/leaf2/leaf");
    EXPECT_EQ(FlowerCode::getLeafColorFromCode(kCode), 0x84C81Cu);
    EXPECT_EQ(FlowerCode::getDrawingAlgoFromCode(kCode), FlowerCode::FERN);
    EXPECT_EQ(FlowerCode::getFlowerHeadFromCode(203016254), "fruit/flowers/flower2/flower");
    for (int broken : {0, 253016250, 17}) {
        EXPECT_FALSE(FlowerCode::getDrawingAlgoFromCode(broken)) << broken;
    }
    EXPECT_FALSE(FlowerCode::getFlowerHeadFromCode(253016250));
    for (int i = 0; i < 200; ++i) {
        const int code = FlowerCode::generateFlowerCode(2029685);
        EXPECT_TRUE(FlowerCode::getFlowerHeadFromCode(code)->starts_with("space"));
        EXPECT_TRUE(FlowerCode::getLeafHeadFromCode(code)->starts_with("space"));
        EXPECT_TRUE(FlowerCode::getDrawingAlgoFromCode(code));
    }
}

TEST(FlowerTest, StemsGrowAsTheirHabitIs) {
    const auto factory = runtime::make<FlowerFactory>();
    const auto grown = [&](FlowerCode::Algorithm algorithm) {
        return FlowerDrawing({.code = 173016250 + algorithm, .growth = Growth::Bloom}, *factory);
    };
    const FlowerDrawing single = grown(FlowerCode::STEMLEAF);
    const double lengths[] = {17.82, 16.04, 14.43, 12.99, 11.69};
    ASSERT_EQ(single.layers()[0].stems.size(), std::size(lengths));
    for (std::size_t i = 0; i < std::size(lengths); ++i) {
        const FlowerDrawing::Stem& stem = single.layers()[0].stems[i];
        EXPECT_NEAR(std::hypot(stem.to.x - stem.from.x, stem.to.y - stem.from.y), lengths[i], 0.01);
        EXPECT_NEAR(stem.to.x, 0, 1e-9) << "straight up";
    }
    EXPECT_EQ(grown(FlowerCode::FLOW3).layers().size(), 3u);
    EXPECT_EQ(grown(FlowerCode::FERN).layers()[0].stems.size(), 1u + 3 + 9 + 27 + 81);
    EXPECT_EQ(FlowerDrawing({.code = 173016250}, *factory).paint(), nullptr);
}

TEST(EggTest, CountersStopAtTheirHighest) {
    EggStats egg;
    egg.addProfit(5);
    for (int i = 0; i < 3; ++i) egg.addHatched();
    EXPECT_EQ(egg.packed(), (5 << 14) + 3);
    egg.addProfit(1000000);
    for (int i = 0; i < 20000; ++i) egg.addHatched();
    EggStats kept;
    kept.setPacked(egg.packed());
    EXPECT_EQ(kept.profit_, EggStats::kMostProfit);
    EXPECT_EQ(kept.numHatched_, EggStats::kMostHatched);
    kept.setPacked((5 << 14) + 3);
    EXPECT_EQ(kept.packed(), egg.packed()) << "an older number came late";
}

}  // namespace
}  // namespace zantalia
