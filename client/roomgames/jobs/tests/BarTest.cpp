#include "client/roomgames/jobs/JobMessages.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "localworld/Inhabitants.h"

namespace zantalia {
namespace {

struct BarTest : JobFixture {};

TEST_F(BarTest, ADrinkStandsOnTheBarUntilSomebodyTakesIt) {
    meetIn("districts/pier/shipwreck");
    const auto before = coins();
    tap("dazmora.helpwanted");
    step(6000);
    EXPECT_TRUE(wears(me, "clothes/apron_002"));
    tap("dazmora.makedrink");
    EXPECT_EQ(benHeard("pour-drink"), 1);
    EXPECT_FALSE(isShown("dazmora.makedrink"));
    step(1200);
    EXPECT_TRUE(isShown("drink"));
    const int drink = slotOf("drink");
    benTakes(drink);
    benTakes(drink, false);
    EXPECT_TRUE(wears(ben.id, "clothes/glass_001"));
    EXPECT_TRUE(isShown("dazmora.makedrink"));
    // What a newcomer is told of the bar may be old by the time it is heard.
    ben.say(ben.town, MsgTag::kTagMessageEcho, DrinkPoured{ben.id, kBarRoom, kPourDrink, 100, 100, 100, false});
    step(500);
    EXPECT_TRUE(isShown("dazmora.makedrink"));
    tap("dazmora.leavejob");
    EXPECT_EQ(holderOf(slotOf("waiter")), 0);
    EXPECT_EQ(coins(), before + 3);
    step(4000);
    tap("dazmora.helpwanted");  // not again, until somebody else has worked
    EXPECT_EQ(holderOf(slotOf("waiter")), 0);
    step(75000);  // nobody else is there but the bar's own people
    tap("dazmora.helpwanted");
    EXPECT_EQ(holderOf(slotOf("waiter")), me);
}

TEST_F(BarTest, AnEmptyGlassIsGoneForAll) {
    constexpr char kGlass[] = "clothes/glass_001";
    meetIn("districts/pier/shipwreck");
    benTakes(slotOf("waiter"));
    ben.say(ben.town, MsgTag::kTagMessageEcho, DrinkPoured{ben.id, kBarRoom, kPourDrink, 100, 100, 100, false});
    step(500);
    tap("drink");
    step(8000);
    EXPECT_TRUE(wears(me, kGlass));
    benTakes(slotOf("waiter"), false);
    benSays("carries-drink");
    EXPECT_TRUE(wears(ben.id, kGlass));
    benSays("empty-glass");
    for (int i = 0; i < 30; ++i) {
        benSays("I am here");
        step(10000);
    }
    EXPECT_FALSE(wears(ben.id, kGlass));
    EXPECT_FALSE(wears(me, kGlass));
    EXPECT_EQ(benHeard("empty-glass"), 2) << "his own, too";
}

TEST_F(BarTest, AtTheBarSomebodyPoursAlsoBesideWhomHasForgottenHisWork) {
    meetIn("districts/pier/shipwreck");
    benTakes(slotOf("waiter"));
    tap("0");  // a seat
    const auto before = server->person(ben.id)->account.coins;
    const Ref<localworld::Room> cafe = server->room("cafe");  // where somebody waits for the colleague
    server->inhabitants().meet(96150, cafe, Clock::now() + 600000, cafe->plan().slots[0].at);
    for (int i = 0; i < 7; ++i) {
        benSays("I am here");  // else his line is silent for too long
        step(10000);
    }
    EXPECT_EQ(benHeard("pour-drink"), 1);
    EXPECT_EQ(server->person(ben.id)->account.coins, before);

    // The job becomes free while he fetches the next one.
    for (int i = 0; i < 900 && !isShown("drink"); ++i) step(100);
    step(1500);
    tap("drink");
    benTakes(slotOf("waiter"), false);
    tap("dazmora.helpwanted");
    step(8000);
    EXPECT_EQ(holderOf(slotOf("waiter")), me);
}

}  // namespace
}  // namespace zantalia
