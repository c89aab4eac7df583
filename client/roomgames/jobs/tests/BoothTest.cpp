#include "client/core/web/SystemLink.h"
#include "client/roomgames/jobs/tests/JobFixture.h"

namespace zantalia {
namespace {

struct BoothTest : JobFixture {};

TEST_F(BoothTest, TwoStandBehindTheWindowOfTheBoothAndOneLeaves) {
    meetIn("districts/pier/snaps");
    const auto at = [this] { return world->getMe()->getPosition(); };
    tap("bg");
    step(6000);
    EXPECT_EQ(holderOf(0), me);
    const Position alone = at();
    EXPECT_LT(alone.a, 0);
    benTakes(1);
    step(500);
    EXPECT_LT(at().a, alone.a);  // makes room for him
    tap("zoomIn");
    EXPECT_NE(at(), alone);
    server->person(me)->setAway(true);
    step(5000);
    EXPECT_NE(holderOf(0), me);  // whoever is away makes room
    EXPECT_GT(at().a, 0);
    tap("bg");
    const double entrance = hall().plan().spots.at("kBoothEntrance").somewhere().x;
    for (int i = 0; i < 600 && at().a > entrance; ++i) step(10);
    tap("zoomOut");  // as he takes his last step
    step(1000);
    EXPECT_LT(at().a, 0);
    world->getMe()->walkMeTo({1500, 600});  // a tap beside the stage of a wide window
    step(5000);
    EXPECT_EQ(std::ranges::count(hall().slots(), me), 0);
    EXPECT_GT(at().a, 0);
}

TEST_F(BoothTest, APictureFromTheBoothShowsItsWindowWhereverThatLies) {
    meetIn("districts/pier/snaps");
    world->getRoom()->setY(world->getRoom()->y() - 37);  // as the bars of phones do
    std::string link;
    const auto receiver = make<EventDispatcher>();
    SystemLink::addHandler({receiver, [&](const std::string& asked, const LinkParameter&) {
                                link = asked;
                                return true;
                            }});
    tap("snap");
    const Rect window = thing("bg")->bounds(stage2d());
    EXPECT_EQ(link, "photo?rect=54," + std::to_string(int(window.y)) + ",384,288");
}

TEST_F(BoothTest, TwoStepIntoTheBoothAtOnce) {
    meetIn("districts/pier/snaps");
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = 0, .fTake = true});
    tap("bg");
    EXPECT_EQ(holderOf(0), ben.id);
    EXPECT_EQ(holderOf(1), me);
}

TEST_F(BoothTest, WhoComesOutOfTheBoothCanBeSpokenTo) {
    meetIn("districts/pier/snaps");
    const auto tapBen = [this] { world->getPerson(ben.id)->onPersonClick(); };
    benTakes(0);
    ben.stand(hall().plan().spots.at("kBoothEntrance").somewhere());
    tap("bg");
    step(6000);
    tapBen();
    EXPECT_EQ(shell->cards, 0) << "behind the window a card would lie over the picture";
    benTakes(0, false);
    tapBen();
    EXPECT_EQ(shell->cards, 1);
}

TEST_F(BoothTest, CompanyInTheBoothMakesWayForTheLastFriend) {
    meetIn("districts/pier/snaps");
    tap("bg");
    step(20000);
    const auto isTaken = [this](int slot) { return holderOf(slot) != 0; };
    ASSERT_TRUE(isTaken(1)) << "he was alone";
    benTakes(2);
    step(3000);
    EXPECT_TRUE(isTaken(1));
    localworld::Visitor leo(server, "leo");
    leo.signIn();
    leo.enter("districts/pier/snaps");
    leo.say(leo.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = 3, .fTake = true});
    step(20000);
    EXPECT_FALSE(isTaken(1));
}

}  // namespace
}  // namespace zantalia
