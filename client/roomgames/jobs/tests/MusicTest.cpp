#include "client/roomgames/jobs/tests/JobFixture.h"

namespace zantalia {
namespace {

TEST_F(JobFixture, ABandPlaysTogetherAndTheDrummerStaysAtHisDrums) {
    meetIn("districts/electric_avenue/garage");
    benTakes(slotOf("redguitar"));
    benSays("pickUpInstrument:redguitar");
    EXPECT_TRUE(wears(ben.id, "clothes/guitar_red_001"));
    tap("drums");
    step(8000);
    const int drums = slotOf("drum");
    EXPECT_EQ(holderOf(drums), me);
    EXPECT_EQ(benHeard("pickUpInstrument:drum"), 1);
    tap("row1");
    EXPECT_EQ(benHeard("PlaySound:garage.drum.2"), 1);
    world->getMe()->walkMeTo({-200, 400});
    step(1000);
    EXPECT_EQ(holderOf(drums), 0);
    EXPECT_EQ(holderOf(slotOf("redguitar")), ben.id);
}

}  // namespace
}  // namespace zantalia
