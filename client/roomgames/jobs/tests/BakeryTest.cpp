#include "client/roomgames/jobs/Job.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/rooms/RoomSpot.h"
#include "runtime/Inspector.h"

namespace zantalia {
namespace {

struct BakeryTest : JobFixture {};

constexpr char kBakery[] = "districts/wonderland/vira_varur_int";

TEST_F(BakeryTest, TheBakerBringsTheCakeThatSomebodyThinksOf) {
    meetIn(kBakery);
    const auto before = coins();
    tap("bakerWanted");
    step(5000);
    EXPECT_EQ(benHeard("TryOnBakerClothes"), 1);
    EXPECT_TRUE(wears(me, "clothes/bakerhat_001"));
    benSays("PlaceOrder:Star:Red");
    const std::string bubble = "order:" + std::to_string(ben.id);
    ASSERT_TRUE(isShown(bubble));
    step(100);
    EXPECT_GE(thing(bubble)->bounds(stage2d()).x, 0) << "he stands beyond the edge";

    const auto bake = [&](const std::string& shape, const std::string& color, const std::string& meanwhile = "") {
        tap(shape);
        step(8000);
        tap("bakedCake");
        EXPECT_TRUE(wears(me, "clothes/cake_star_001"));
        tap(color);
        step(8000);
        tap("frostedCake");
        tap(bubble);
        if (!meanwhile.empty()) benSays(meanwhile);
        step(12000);
    };
    const auto clock = [&] { return dynamic_cast<ClockTimer&>(*thing("jobClock")).getTimeLeft(); };
    benSays("PenalizeBaker:60");
    EXPECT_LT(clock(), Job::kShift - Job::kPenalty);
    bake("Star", "Blue");  // that was not it
    EXPECT_LT(clock(), Job::kShift - 2 * Job::kPenalty);
    EXPECT_EQ(benHeard("OrderDelivered:" + std::to_string(ben.id)), 0);
    const std::string delivered = "OrderDelivered:" + std::to_string(ben.id);
    bake("Star", "Red", "RemoveOrder");  // he has gone while the baker was on his way
    EXPECT_EQ(benHeard(delivered), 0);
    EXPECT_TRUE(wears(me, "clothes/cake_star_003"));
    benSays("PlaceOrder:Star:Red");
    tap(bubble);
    tap("leaveJob");  // on his way
    step(12000);
    EXPECT_EQ(benHeard(delivered), 1);
    EXPECT_FALSE(thing(bubble));
    EXPECT_NE(holderOf(slotOf("baker")), me);
    EXPECT_EQ(coins(), before + 8);
}

TEST_F(BakeryTest, WhoHearsOfAllStepsAtOnceSeesAnEmptyOvenAndTable) {
    meetIn(kBakery);
    benTakes(slotOf("baker"));
    step(5000);
    for (const char* deed : {"PrepareCake:Star", "PickUpCake:Star", "StartFrosting:Red", "PickUpFrostedCake"}) {
        ben.say(ben.town, MsgTag::kTagMessageEcho, Echo{.userid = ben.id, .text = deed});
    }
    step(10000);
    for (const char* place : {"oven_cake", "frosting_cake", "frosting_poof"}) {
        const auto* shown = dynamic_cast<Container*>(thing(place));
        ASSERT_TRUE(shown) << place;
        EXPECT_EQ(shown->numChildren(), 0) << place;
    }
}

TEST_F(BakeryTest, ABakerMaySpeakOfAColourThatDoesNotExist) {
    meetIn(kBakery);
    benTakes(slotOf("baker"));
    step(5000);
    for (const char* deed : {"PickUpCake:Star", "StartFrosting:Red", "StartFrosting:Invisible"}) benSays(deed);
    step(10000);
    EXPECT_TRUE(isShown("frostedCake"));
}

TEST_F(BakeryTest, TheClocksTipStandsBesideItAndItsTimeRuns) {
    visit(kBakery);
    tap("bakerWanted");
    step(5000);
    const Rect clock = thing("jobClock")->bounds(stage2d());
    stage->pointerMoved(clock.center());
    step(1000);
    const Ref<ToolTip> tip = as<ToolTip>(stage2d()->children().back());
    ASSERT_TRUE(tip);
    EXPECT_LT(tip->bounds(stage2d()).center().x, clock.x);
    const std::string before = Inspector::tree(*tip);
    step(1000);
    EXPECT_NE(Inspector::tree(*tip), before);
}

TEST_F(BakeryTest, AlsoAnExperiencedBakerIsAskedForOneCakeAtATime) {
    meetIn(kBakery);
    server->accounts().change(
        server->person(me)->account, [](localworld::Account& changed) { changed.facts.set("shifts", 3); });
    tap("bakerWanted");
    step(50000);
    const auto isOrder = [](const Ref<Message>& one) {
        return one->getTag() == MsgTag::kTagMessageEcho && readRecord<Echo>(*one).text.starts_with("PlaceOrder");
    };
    EXPECT_EQ(std::ranges::count_if(ben.heard, isOrder), 1);
    benSays("PlaceOrder:Fish:Red");
    step(50000);
    EXPECT_EQ(benHeard("PenalizeBaker:60"), 0) << "a player may be served first";
}

TEST_F(BakeryTest, WhatSomebodyLeavesBehindIsForTheNextGuest) {
    meetIn(kBakery);
    tap("bakerWanted");
    step(30000);  // somebody of the town waits for another one
    benSays("PlaceOrder:Fish:Purple");
    tap("Fish");
    step(8000);
    tap("bakedCake");
    tap("Purple");
    ben.enter("cafe");
    step(8000);
    const auto timeLeft = [&] { return dynamic_cast<ClockTimer&>(*thing("jobClock")).getTimeLeft(); };
    const double before = timeLeft();
    tap("frostedCake");
    EXPECT_GT(timeLeft(), before - Job::kPenalty);
}

TEST_F(BakeryTest, WhatSomebodyBeforeTheCounterThinksOfHidesNoColour) {
    meetIn(kBakery);
    tap("bakerWanted");
    step(5000);
    ben.stand({1300, 550, 0});
    step(1000);
    benSays("PlaceOrder:Fish:Red");
    tap("Fish");
    step(8000);
    tap("bakedCake");
    const auto place = [this](const std::string& name) { return thing(name)->bounds(stage2d()); };
    for (const char* color : {"Blue", "Red", "Pink", "Purple"}) {
        EXPECT_TRUE(place(color).intersected(place("order:" + std::to_string(ben.id))).isEmpty()) << color;
    }
}

TEST_F(BakeryTest, WhoeverEndsHisShiftOnTheWayComesOutFromBehindTheCounter) {
    meetIn(kBakery);
    tap("bakerWanted");
    step(5000);
    tap("Star");
    step(8000);
    tap("bakedCake");
    thing("Blue")->dispatchEvent(Event("click", true));
    step(100);
    tap("leaveJob");
    step(8000);
    const auto exit = RoomSpot::find(world->getInterface()->getRoomXML(), "exit");
    EXPECT_TRUE(exit->contains(world->getMe()->getPosition()));
}

TEST_F(BakeryTest, WhoeverComesLaterSeesWhatTheOthersWaitFor) {
    meetIn(kBakery);
    benSays("RequestOrderInfo");
    EXPECT_EQ(benHeard("ShowOrder:" + std::to_string(ben.id) + ":Fish:Red:0"), 0);
    tap("menu_card");
    tap("row2");
    benSays("RequestOrderInfo");
    EXPECT_EQ(benHeard("ShowOrder:" + std::to_string(ben.id) + ":Fish:Red:0"), 1);
    benSays("ShowOrder:" + std::to_string(me) + ":Egg:Pink:-40");
    EXPECT_TRUE(isShown("order:" + std::to_string(ben.id)));
    step(122000);  // Odo brings one, or he gives up
    EXPECT_FALSE(thing("order:" + std::to_string(me)));
}

TEST_F(BakeryTest, TheBakerSeesAllColoursWhileHisCakeIsInTheOven) {
    meetIn(kBakery);
    tap("bakerWanted");
    step(5000);
    for (const double guest : {-2400, -437}) {
        world->getMe()->walkMeTo({guest, 251});
        step(5000);
    }
    tap("Fish");
    step(8000);
    EXPECT_LE(thing("Purple")->bounds(stage2d()).right(), SpriteStage2d::designWidth);
    EXPECT_GE(thing("bakedCake")->bounds(stage2d()).x, 0);
}

TEST_F(BakeryTest, TheColleagueTakesOverFromABakerWhoSleeps) {
    meetIn(kBakery);
    benTakes(slotOf("baker"));
    benSays("TryOnBakerClothes");
    tap("menu_card");
    tap("row2");
    step(119000);
    EXPECT_EQ(benHeard("OrderDelivered:" + std::to_string(me)), 1);
}

TEST_F(BakeryTest, ABakerWhoTalksWithWhoeverWaitsKeepsHisWork) {
    meetIn(kBakery);
    benTakes(slotOf("baker"));
    tap("menu_card");
    tap("row2");
    for (int i = 0; i < 5; ++i) {
        ben.chat("And then?");
        step(20000);
    }
    EXPECT_EQ(holderOf(slotOf("baker")), ben.id);
}

TEST_F(BakeryTest, WhoeverLeftWithoutHisCakeCanComeBackToWork) {
    ben.signIn();
    ben.enter(kBakery);
    step(1000);
    benSays("PlaceOrder:Star:Red");
    ben.enter("cafe");
    step(5000);
    ben.enter(kBakery);
    ben.heard.clear();
    const auto& slots = server->person(ben.id)->room()->plan().slots;
    benTakes(int(std::ranges::find(slots, "baker", &localworld::RoomPlan::Slot::type) - slots.begin()));
    step(60000);
    EXPECT_TRUE(std::ranges::any_of(ben.heard, [](const Ref<Message>& one) {
        return one->getTag() == MsgTag::kTagMessageEcho && readRecord<Echo>(*one).text.starts_with("PlaceOrder");
    })) << "his guests want something";
}

TEST_F(BakeryTest, ACakeIsWornWithoutAHat) {
    meetIn(kBakery);
    world->getInterface()->wearItem(ben.id, Interface::imagePathOffset() + "i/avatars/clothes/bakerhat_001", "hats", 0);
    step(500);
    benSays("wearSpecial:i/enchantments/sweets/lollipop_cherry,cans");
    ASSERT_TRUE(wears(ben.id, "clothes/bakerhat_001"));
    benSays("wearSpecial:i/avatars/clothes/cake_star_001,cost");
    EXPECT_FALSE(wears(ben.id, "clothes/bakerhat_001"));
}

}  // namespace
}  // namespace zantalia
