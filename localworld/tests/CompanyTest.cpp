#include "client/world/DanceMessages.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::DanceAction;

// Two have begun something, and one of them goes.
struct CompanyTest : TownTest {
    CompanyTest() { welcome({&mia, &tom, &noah}); }

    static void go(Visitor& who) { who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"}); }

    Visitor mia{world, "hers"}, tom{world, "his"}, noah{world, "another"};
};

TEST_F(CompanyTest, WhoDancesOrWaitsForOneWhoLeavesTheRoomIsFreeForTheNext) {
    const auto say = [](Visitor& from, const Visitor& to, int action) {
        from.say(from.town, MsgTag::kTagMessageDanceOffStatus, UserAction{to.id, action});
    };
    const auto heard = [](const Visitor& who) {
        return who.last<UserAction>(MsgTag::kTagMessageDanceOffStatus).action;
    };
    say(mia, tom, DanceAction::kAsk);
    say(tom, mia, DanceAction::kAccept);
    ASSERT_EQ(heard(tom), DanceAction::kStart);
    go(mia);
    EXPECT_EQ(heard(tom), DanceAction::kEnd);
    say(noah, tom, DanceAction::kAsk);
    EXPECT_EQ(heard(tom), DanceAction::kAsk);
    go(tom);
    EXPECT_EQ(heard(noah), DanceAction::kRefuse) << "he waits no longer";
}

TEST_F(CompanyTest, AQuestionThatItsHelperLeavesOpenGoesToTheNextOne) {
    for (Visitor* helper : {&tom, &noah}) {
        world->accounts().change(account(*helper), [](Account& changed) { changed.level = 40; });
        helper->ask(MsgTag::kTagMessageBecomeVolunteer, zantalia::Nothing());
        helper->say(helper->info, MsgTag::kTagMessagePlayerOfferingHelp, PlayerOfferingHelp{true});
    }
    const auto take = [](Visitor& helper) {
        return helper.answer<ICanHelpReply>(MsgTag::kTagMessageICanHelp, zantalia::Nothing()).help;
    };
    const auto marlo = [&] {
        step(10000);
        return mia.last(MsgTag::kTagMessageWhisperChat) != nullptr;
    };
    mia.ask(MsgTag::kTagMessageHelpMe, HelpQuestion{"Where do I sleep?"});
    EXPECT_EQ(take(tom), "Where do I sleep?");
    EXPECT_EQ(take(noah), "");
    tom.say(tom.info, MsgTag::kTagMessageFinishHelping, FinishHelping{tom.id, mia.id, false});
    EXPECT_EQ(take(noah), "Where do I sleep?");
    EXPECT_FALSE(marlo());
    for (Visitor* helper : {&tom, &noah}) helper->leave();
    EXPECT_TRUE(marlo()) << "nobody else is left";
}

}  // namespace
}  // namespace localworld
