#include "client/avatar/WorldPerson.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/roomgames/beach/Beach.h"
#include "client/rooms/RoomSpot.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/tests/WorldClientTest.h"

namespace zantalia {
namespace {

constexpr char kBeach[] = "districts/boardwalk/beach", kToxic[] = "districts/boardwalk/beach_toxic";

struct BeachTest : WorldClientTest {
    Position spot(const std::string& name) const { return *RoomSpot::find(world->getInterface()->getRoomXML(), name); }
    void walk(const Position& to) {
        world->getMe()->walkTo(to);
        step(9000);
    }
    Beach& beach() const { return dynamic_cast<Beach&>(*world->getInterface()->getItemInRoom("beach")->childAt(0)); }
    int waterAt(const Position& at) const {
        return beach().isPointInWater(world->getInterface()->worldToStageCoordinates(at));
    }
};

TEST_F(BeachTest, SwimmersSinkToTheirHeadsAndNeverStopWhereItIsDeep) {
    visit(kBeach);
    const Position dry(-2400, 500), pool = spot("pool"), deep(0, 1060);
    EXPECT_EQ(waterAt(dry), Beach::kDry);
    EXPECT_EQ(waterAt(pool), Beach::kWater);
    EXPECT_EQ(waterAt(deep), Beach::kDeep);
    walk(pool);
    EXPECT_TRUE(world->getMe()->getEraseMask());
    walk(deep);
    EXPECT_EQ(waterAt(world->getMe()->getPosition()), Beach::kWater);
    walk(dry);
    EXPECT_FALSE(world->getMe()->getEraseMask());
}

TEST_F(BeachTest, WhoeverClimbsTheBoardDivesAndComesUpInThePool) {
    visit(kBeach);
    world->getRoom()->setScrollY(-22);  // as on phones
    ASSERT_TRUE(world->getRoom()->startAction("dive_sign"));
    step(9000);
    EXPECT_EQ(world->getMe()->getPosition().c, 700);
    DisplayObject* flip = SpriteHelper::getByName(&beach(), "dive_flip");
    ASSERT_TRUE(flip && flip->stage());
    EXPECT_EQ(SpriteStage2d::mapCoordToGlobal(flip->parent(), {}).y, 45) << "below the top bar";
    flip->dispatchEvent(Event("click", true));
    step(1800);
    EXPECT_FALSE(flip->stage());
    EXPECT_FALSE(world->getMe()->visible());
    step(3000);
    EXPECT_TRUE(world->getMe()->visible());
    EXPECT_TRUE(world->getMe()->getPosition().isNearTo(beach().plan().diveFinish, 20));
    EXPECT_EQ(server->person(me)->at().z, 0) << "who comes in sees him in the water";
    EXPECT_TRUE(world->getMe()->getEraseMask());
    walk({-2400, 500});  // the pointer and the board let him go
    EXPECT_EQ(world->getMe()->getPosition().c, 0);

    const Position& finish = beach().plan().diveFinish;
    localworld::Visitor other(server, "other");
    other.signIn();
    other.enter(kBeach);
    other.stand({finish.a, finish.b});
    ASSERT_TRUE(world->getRoom()->startAction("dive_sign"));
    step(9000);
    SpriteHelper::getByName(&beach(), "dive_flip")->dispatchEvent(Event("click", true));
    step(8000);
    EXPECT_GT(std::abs(world->getMe()->getPosition().a - finish.a), 100) << "the other one swims there";
}

TEST_F(BeachTest, TheDrainLeadsToWaterThatDyes) {
    visit(kBeach);
    const Position drain = spot("drain");
    world->getMe()->walkTo({drain.a + 100, drain.b + 60});
    step(25000);
    ASSERT_EQ(room(), kToxic);
    const auto isGreen = [&] {
        return world->getInterface()->isWearingItem(me, world->getRoom()->getURL() + "/skin_color");
    };
    const Position pool(-500, 800);
    ASSERT_EQ(waterAt(pool), Beach::kWater);
    EXPECT_FALSE(isGreen());
    walk(pool);
    EXPECT_TRUE(isGreen());
}

TEST(PoolRuleTest, ResidentsBringTheirFriends) {
    struct Guest {
        int id;
        bool fResident;
    };
    struct {
        std::vector<Guest> people;
        Beach::Group group;
        bool fStays;
    } const cases[] = {
        {{{1, false}}, {}, false},
        {{{1, true}}, {}, true},
        {{{1, false}, {2, false}}, {}, true},  // nobody knows his group yet
        {{{1, false}, {2, false}}, {{2}}, false},
        {{{1, false}, {2, true}}, {{2}}, true},
        {{{1, false}, {2, true}}, {{3}}, false},
        {{{2, false}}, {{3}}, true},  // he isn't listed
    };
    int number = 0;
    for (const auto& [people, group, fStays] : cases) {
        Beach::People list;
        for (const Guest& guest : people) list.push_back({.userid = guest.id, .fMember = guest.fResident});
        EXPECT_EQ(Beach::mayStay(1, list, group), fStays) << "case " << number++;
    }
}

}  // namespace
}  // namespace zantalia
