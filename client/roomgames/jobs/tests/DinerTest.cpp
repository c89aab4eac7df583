#include "client/roomgames/jobs/tests/JobFixture.h"

namespace zantalia {
namespace {

TEST_F(JobFixture, AServerBringsWhatAGuestHasOrdered) {
    meetIn("districts/electric_avenue/vinyl");
    const auto before = coins();
    tap("sign");
    step(16000);
    const int job = slotOf("server");
    EXPECT_EQ(holderOf(job), me);
    EXPECT_TRUE(wears(me, "clothes/cap_002"));
    tap("2");  // a seat, but not for him
    EXPECT_EQ(holderOf(job), me);
    EXPECT_EQ(holderOf(2), 0);
    benTakes(2);
    benSays("PlaceOrder:2:Pie");
    tap("dishPie");
    step(3000);
    tap("dishPie");
    step(4000);
    EXPECT_TRUE(wears(me, "clothes/pie_001"));
    tap("plate3");
    step(12000);
    EXPECT_EQ(benHeard("ArrivedOrder:2"), 1);
    EXPECT_EQ(holderOf(job), me);
    tap("sign");
    EXPECT_EQ(coins(), before + 5);
}

}  // namespace
}  // namespace zantalia
