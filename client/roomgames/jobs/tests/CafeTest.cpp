#include "client/roomgames/jobs/JobMessages.h"
#include "client/roomgames/jobs/cafe/SurveyData.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "localworld/Economy.h"
#include "localworld/Rates.h"

namespace zantalia {
namespace {

struct CafeTest : JobFixture {};

TEST_F(CafeTest, TheBaristaIsPaidForWhatHisGuestsTake) {
    meetIn("cafe");
    const auto before = coins();
    tap("helpWanted");
    step(5000);
    const int job = slotOf("barista");
    EXPECT_EQ(holderOf(job), me);
    EXPECT_TRUE(wears(me, "clothes/apron_001"));
    EXPECT_FALSE(isShown("helpWanted"));
    benTakes(job);  // too late
    EXPECT_EQ(ben.last<SlotChange>(MsgTag::kTagMessageSlotChange).userid, me);

    tap("makeCoffee");
    EXPECT_EQ(benHeard("StartedMakingCoffee"), 1);
    EXPECT_FALSE(isShown("makeCoffee"));
    for (int i = 0; i < 200 && !isShown("coffeeCup"); ++i) step(50);
    ASSERT_TRUE(isShown("coffeeCup"));
    benSays("CoffeeTaken");
    benSays("CoffeeCupReady");  // to a newcomer, who asked before it was taken
    EXPECT_FALSE(isShown("coffeeCup"));
    EXPECT_TRUE(wears(ben.id, "clothes/coffee_001"));
    EXPECT_EQ(server->person(me)->account.experience, 1) << "he may close the window before his shift ends";

    world->getMe()->walkMeTo({-1129, 500});
    step(6000);
    EXPECT_EQ(holderOf(job), 0);
    EXPECT_EQ(coins(), before + 5);
    EXPECT_TRUE(isShown("helpWanted"));
    EXPECT_FALSE(wears(me, "clothes/apron_001"));
    tap("helpWanted");  // once a visit
    EXPECT_EQ(holderOf(job), 0);
}

TEST_F(CafeTest, WhileOneSitsTheOtherOneFindsWork) {
    meetIn("cafe");
    benTakes(0);
    step(12000);
    const int job = slotOf("barista");
    ASSERT_GT(holderOf(job), 0) << "a colleague serves him";
    for (int i = 0; i < 90 && !isShown("helpWanted"); ++i) step(1000);
    tap("helpWanted");
    EXPECT_EQ(holderOf(job), me);
}

TEST_F(CafeTest, WhoeverHasEarnedTheDaysWagesHearsItOnce) {
    meetIn("cafe");
    localworld::addToday(server->person(ben.id)->account, "wages", localworld::rates().work.coinsADay);
    benTakes(slotOf("barista"));
    for (int i = 0; i < 5; ++i) {
        benSays("StartedMakingCoffee");
        benSays("CoffeeCupReady");
        step(20000);
    }
    EXPECT_EQ(std::ranges::count_if(
                  ben.heard,
                  [](const Ref<Message>& one) {
                      return one->getTag() == MsgTag::kTagMessageToast &&
                             readRecord<TextNews>(*one).text.find("Tomorrow it pays again") != std::string::npos;
                  }),
              1);
}

TEST_F(CafeTest, TheNextBaristaHidesABeanOfHisOwn) {
    meetIn("cafe");
    const int job = slotOf("barista");
    const auto hides = [&](int cup) {
        ben.say(ben.town, MsgTag::kTagMessageStart, StartWork{.start = cup, .least = 1, .most = 10});
        step(100);
    };
    benTakes(job);
    hides(1);
    step(8000);
    benTakes(job, false);
    tap("helpWanted");
    step(4000);
    tap("cup2");
    step(CupGame::kLongest);
    tap("cup3");
    const auto games = std::ranges::count_if(ben.heard, [&](const Ref<Message>& one) {
        return one->getTag() == MsgTag::kTagMessageStart && readRecord<WorkStarted>(*one).userid == me &&
               readRecord<WorkStarted>(*one).gameID.value_or(0) > 0;
    });
    EXPECT_EQ(games, 2);
}

TEST_F(CafeTest, WhoeverLeavesWhileHisCoffeeBrewsTakesItAlong) {
    meetIn("cafe");
    const int job = slotOf("barista");
    benTakes(job);
    benSays("StartedMakingCoffee");
    benTakes(job, false);
    benSays("CoffeeCupReady");  // it was on its way
    tap("helpWanted");
    step(9000);
    EXPECT_EQ(holderOf(job), me);
    EXPECT_TRUE(isShown("makeCoffee"));
}

TEST_F(CafeTest, WhoeverLosesASeatToAnotherCanWalkOn) {
    meetIn("cafe");
    benTakes(0);
    EXPECT_EQ(holderOf(0), ben.id);
    world->getInterface()->enableMouse(false);
    tap("0");
    tap("1");
    step(9000);
    EXPECT_EQ(holderOf(1), me);
    EXPECT_EQ(holderOf(0), ben.id);
}

TEST_F(CafeTest, WhoeverIsTooLateForAJobCanSitDown) {
    meetIn("cafe");
    const int barista = slotOf("barista");
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = barista, .fTake = true});
    tap("helpWanted");
    EXPECT_EQ(holderOf(barista), ben.id);
    tap("1");
    EXPECT_EQ(holderOf(1), me);
}

TEST_F(CafeTest, WhoeverFetchesACoffeeSitsDownAgain) {
    meetIn("cafe");
    benTakes(slotOf("barista"));
    tap("1");
    step(9000);
    ASSERT_EQ(holderOf(1), me);
    benSays("StartedMakingCoffee");
    benSays("CoffeeCupReady");
    tap("coffeeCup");
    tap("zaru");  // he is in a hurry, and the machine is larger
    step(500);
    EXPECT_EQ(holderOf(1), 0);
    step(18000);
    EXPECT_TRUE(wears(me, "clothes/coffee_001"));
    EXPECT_EQ(holderOf(1), me);
}

TEST_F(CafeTest, BesideABaristaWhoSleepsTheColleagueMakesCoffee) {
    meetIn("cafe");
    benTakes(slotOf("barista"));
    tap("1");
    for (int i = 0; i < 90; ++i) {
        if (i % 30 == 0) ben.chat("Watch the bean.");
        step(1000);
        ASSERT_FALSE(isShown("coffeeCup")) << "he makes it himself";
    }
    for (int i = 0; i < 80 && !isShown("coffeeCup"); ++i) step(1000);
    EXPECT_TRUE(isShown("coffeeCup"));
}

TEST(Survey, NamesWhatWasChosenMostOften) {
    using Names = std::vector<std::string>;
    const std::pair<Names, Names> rows[] = {
        {{"a", "b", "a"}, {"a"}}, {{"a", "b"}, {"a", "b"}}, {{"b", "a", "a", "b"}, {"b", "a"}}, {{}, {}}};
    for (const auto& [chosen, winners] : rows) EXPECT_EQ(SurveyData::winnersOf(chosen), winners);
}

}  // namespace
}  // namespace zantalia
