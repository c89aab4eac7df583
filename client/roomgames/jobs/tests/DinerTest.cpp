#include "client/roomgames/jobs/tests/JobFixture.h"

namespace zantalia {
namespace {

struct DinerTest : JobFixture {};

TEST_F(DinerTest, AServerBringsWhatAGuestHasOrdered) {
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
    benSays("RemoveCounterItem:CounterItem:Nothing");  // there is no such dish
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

TEST_F(DinerTest, AServerBringsOneGuestAfterTheOther) {
    meetIn("districts/electric_avenue/vinyl");
    tap("sign");
    step(16000);
    localworld::Visitor cat(server, "cat");
    ASSERT_TRUE(cat.signIn());
    cat.enter("districts/electric_avenue/vinyl");
    benTakes(2);
    cat.say(cat.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = 3, .fTake = true});
    ben.stand({1848, 604, 0});
    cat.stand({2470, 604, 0});
    step(1000);
    benSays("PlaceOrder:2:Pie");
    cat.say(cat.town, MsgTag::kTagMessageEcho, Echo{.userid = cat.id, .text = "PlaceOrder:3:Pie"});
    tap("dishPie");
    const auto thought = [this](int userid) { return thing("order:" + std::to_string(userid))->bounds(stage2d()); };
    EXPECT_FALSE(thought(cat.id).contains(thought(ben.id).center())) << "both can be read";
    step(3000);
    tap("dishPie");
    step(4000);
    tap("plate3");
    tap("plate4");  // on the way
    tap("sign");
    EXPECT_EQ(holderOf(slotOf("server")), me);
    step(20000);
    EXPECT_EQ(benHeard("ArrivedOrder:2"), 1);
    EXPECT_EQ(benHeard("ArrivedOrder:3"), 0) << "there is no second pie";
    EXPECT_NE(holderOf(slotOf("server")), me) << "his shift ends once the pie is on the table";
}

TEST_F(DinerTest, WhoComesInHearsWhatIsWantedBeforeHeKnowsTheTables) {
    const std::string diner = "districts/electric_avenue/vinyl";
    ASSERT_TRUE(ben.signIn());
    ben.enter(diner);
    benTakes(2);
    server->onArrival([this](const localworld::Person& one) {  // on a slow line a friend's program is quicker
        const std::string order = "PlaceOldOrder:2:Pie:0:DonNotShowOnCounter:Foruser:" + std::to_string(me) + ":0";
        if (one.id() == me) hall().tell(*messageWith(MsgTag::kTagMessageEcho, Echo{.userid = ben.id, .text = order}));
    });
    visit(diner);
    EXPECT_TRUE(isShown("order:" + std::to_string(ben.id)));
}

TEST_F(DinerTest, TwoServersHaveAGuestEach) {
    meetIn("districts/electric_avenue/vinyl");
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = slotOf("server"), .fTake = true});
    tap("sign");  // at the same moment
    EXPECT_EQ(holderOf(slotOf("server") + 1), me);
    step(40000);
    const auto orders = std::ranges::count_if(ben.heard, [](const Ref<Message>& one) {
        return one->getTag() == MsgTag::kTagMessageEcho && readRecord<Echo>(*one).text.starts_with("PlaceOrder");
    });
    EXPECT_EQ(orders, 2);
    constexpr std::size_t kUsGusAndGuestsOfOne = 7;
    EXPECT_GT(hall().people().size(), kUsGusAndGuestsOfOne);
}

TEST_F(DinerTest, AFriendCanServeToo) {
    meetIn("districts/electric_avenue/vinyl");
    const int job = slotOf("server");
    benTakes(job);
    step(60000);
    ASSERT_GT(holderOf(job + 1), 0) << "a colleague helps him";
    for (int i = 0; i < 90 && holderOf(job + 1) != 0; ++i) {
        benSays("");
        step(1000);
    }
    tap("sign");
    EXPECT_EQ(holderOf(job + 1), me);
}

}  // namespace
}  // namespace zantalia
