#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/profile/Profile.h"
#include "client/profile/ProfileDisplay.h"
#include "client/profile/ProfileMessageHandler.h"
#include "client/shell/tests/ShellFixture.h"
#include "localworld/Relations.h"
#include "localworld/answers/Crews.h"
#include "localworld/answers/Friends.h"
#include "runtime/Script.h"

namespace zantalia {
namespace {

class ProfileActionsTest : public ShellTest {
protected:
    static constexpr int kCrew = 5000000, kCaptain = 2;

    void openHisCrew() {
        world->store().run("INSERT INTO crews VALUES (?, 'Night Owls', 97001)", {kCrew});
        for (int member : {97001, 97003, me}) {
            world->store().run(
                "INSERT OR REPLACE INTO crewMembers VALUES (?, ?, ?)", {member, kCrew, member == 97001 ? 1 : kCaptain});
        }
        localworld::tellMember(*world, me);
        step(3000);
        SystemLink::navigateTo("profile/about?userid=" + std::to_string(kCrew));
        step(3000);
        ASSERT_TRUE(labelled(*stage2d(), "editWords")) << textsIn(*stage2d());
    }
};

// He has tapped a name, and then a button of the page that still showed.
TEST_F(ProfileActionsTest, AQuestionStaysAboutWhomItNames) {
    constexpr int kMarlo = 97001;
    localworld::befriend(*world, me, kMarlo);
    step(3000);
    press("OK");  // for his first friend
    for (const char* button : {"heart", "removeFriend"}) {
        SystemLink::navigateTo("profile?userid=" + std::to_string(kMarlo));
        step(3000);
        const int next = world->accounts().newcomer(true, button).id;
        world->store().run("INSERT INTO friends VALUES (?1, ?2), (?2, ?1)", {me, next});
        stage->click(Script::find(*stage, button)->at);
        step(500);
        Profile::instance->switchUser(next);
        step(3000);
        ASSERT_EQ(Profile::instance->getUserID(), next);
        press("Yes");
        if (labelled(*stage2d(), "OK")) press("OK");
        EXPECT_TRUE(localworld::areFriends(*world, me, next)) << button;
    }
    EXPECT_FALSE(localworld::areFriends(*world, me, kMarlo));
    EXPECT_EQ(world->store().one("SELECT b FROM marks WHERE a = ?", {me}).number(), kMarlo);
}

TEST_F(ProfileActionsTest, AColourLeadsBackToTheFirstOne) {
    SystemLink::navigateTo("profile/about");
    step(3000);
    for (const char* color : {"color3", "color0"}) {
        press("editBackground");
        press(color);
        press("Save");
    }
    EXPECT_EQ(Pcache::playerMe()->profileColor, ProfileDisplay::usualColor());
}

TEST_F(ProfileActionsTest, WhoIsSentAwayMeanwhileLeavesACrewThatGoesOn) {
    openHisCrew();
    stage->click(Script::find(*stage, "leaveCrew")->at);
    step(1000);
    world->store().run("DELETE FROM crewMembers WHERE player = ?", {me});
    localworld::tellMember(*world, me);
    step(1000);
    EXPECT_FALSE(labelled(*stage2d(), "editWords"));
    press("Leave");
    EXPECT_EQ(Profile::instance->getUserID(), me) << textsIn(*stage2d());
}

TEST_F(ProfileActionsTest, WhoWritesGoesOnWhenHisRankMayDoSomethingElse) {
    openHisCrew();
    ASSERT_TRUE(labelled(*stage2d(), "recruit"));
    stage->click(Script::find(*stage, "editWords")->at);
    const Ref writes(stage->focus());
    ASSERT_TRUE(writes);
    world->store().run("INSERT INTO crewRanks VALUES (?, ?, 'Captain', 'caneditabout')", {kCrew, kCaptain});
    step(11000);
    EXPECT_FALSE(labelled(*stage2d(), "recruit"));
    EXPECT_EQ(stage->focus(), writes.get());
}

TEST_F(ProfileActionsTest, WhoWritesToSomebodyForHisCrewHearsThatItFailed) {
    world->store().run("INSERT INTO crewMembers VALUES (?, 5000000, 1)", {me});
    world->store().run(
        "CREATE TRIGGER full BEFORE INSERT ON crewPasses BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");
    SystemLink::navigateTo("profile");
    step(3000);
    ASSERT_TRUE(Profile::instance->getMessageHandler().requestCrewInvitation(1));
    step(1000);
    EXPECT_TRUE(labelled(*stage2d(), "That didn't work")) << textsIn(*stage2d());
}

}  // namespace
}  // namespace zantalia
