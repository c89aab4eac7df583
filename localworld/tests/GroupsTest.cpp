#include "client/model/GroupInvite.h"
#include "localworld/Texts.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::GroupMembers;
using zantalia::GroupNews;

struct GroupsTest : TownTest {};

TEST_F(GroupsTest, PeopleJoinFollowAndLeave) {
    {
        Visitor mia(world, "a"), tom(world, "b");
        for (Visitor* one : {&mia, &tom}) {
            one->signIn();
            one->enter();
        }
        const auto membersSeenBy = [](const Visitor& one) {
            return one.last<GroupMembers>(MsgTag::kTagMessageGroup).people.size();
        };
        mia.say(mia.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{tom.id, 1});
        const zantalia::GroupInvite invitation(tom.last<GroupNews>(MsgTag::kTagMessageInvite));
        EXPECT_EQ(invitation.userid, mia.id);
        EXPECT_FALSE(invitation.fElsewhere);
        tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{mia.id, 1});
        const zantalia::GroupInvite his(mia.last<GroupNews>(MsgTag::kTagMessageInvite));
        tom.say(tom.info, MsgTag::kTagMessageJoinGroup, invitation.answer(true));
        EXPECT_TRUE(tom.last<GroupNews>(MsgTag::kTagMessageJoinReply).fDone);
        mia.say(mia.info, MsgTag::kTagMessageJoinGroup, his.answer(true));
        EXPECT_TRUE(mia.last<GroupNews>(MsgTag::kTagMessageJoinReply).fDone) << "both said yes at once";
        EXPECT_EQ(membersSeenBy(mia), 2u);
        const auto boost = [&] {  // company fills the meter of tokens faster
            return tom.last(MsgTag::kTagMessageNotification)
                ->getChildByTag(Tag::kTagVeskBoost)
                ->getInteger(Tag::kTagTotal);
        };
        EXPECT_EQ(boost(), 5);

        mia.say(mia.info, MsgTag::kTagMessageSendGroupChat, GameChatNews{tom.id, "Where to?"});
        EXPECT_EQ(tom.last<GameChatNews>(MsgTag::kTagMessageReceivedGroupChat).userid, mia.id);

        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
        const auto leads = [&] { return tom.last<Whereabouts>(MsgTag::kTagMessageFollowMe); };
        EXPECT_EQ(leads().room, "cafe");
        EXPECT_TRUE(leads().fJoin);
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = world->firstRoom()});
        EXPECT_EQ(leads().room, world->firstRoom()) << "she is back: nobody asks him any more";
        EXPECT_FALSE(leads().fJoin);
        world->accounts().change(world->person(mia.id)->account, [](Account& changed) {
            changed.setRight(Setting::kPermissionEnterCondo, 1);
        });
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "condos/condo1", .owner = mia.id});
        EXPECT_EQ(leads().owner, mia.id);
        EXPECT_FALSE(leads().fJoin) << "her door is shut";
        for (const bool fHadIt : {false, true}) {
            mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "party_intro"});
            EXPECT_EQ(leads().fJoin, !fHadIt) << "everybody has his first charm party once";
            mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
            tom.say(tom.info, MsgTag::kTagMessageTutorial, TutorialWish{2});
        }

        mia.say(mia.info, *messageWith(MsgTag::kTagMessageLeaveGroup));
        EXPECT_TRUE(mia.last(MsgTag::kTagMessageLeaveGroup));
        EXPECT_EQ(membersSeenBy(tom), 0u);
        EXPECT_EQ(boost(), 0);
    }
}

// Who has asked somebody hears when he goes without an answer, and who says yes too late, that nobody is there.
TEST_F(GroupsTest, NobodyWaitsForWhoHasGone) {
    Visitor mia(world, "a"), tom(world, "b");
    welcome({&mia, &tom});
    mia.say(mia.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{tom.id});
    tom.say(tom.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    EXPECT_EQ(mia.last<InstantFriendResponseReply>(MsgTag::kTagMessageInstantFriendResponse).kserror, Kserror::TooLate);
    mia.say(mia.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{tom.id, 1});
    const zantalia::GroupInvite invitation(tom.last<GroupNews>(MsgTag::kTagMessageInvite));
    mia.leave();
    tom.say(tom.info, MsgTag::kTagMessageJoinGroup, invitation.answer(true));
    EXPECT_NE(tom.last<GroupNews>(MsgTag::kTagMessageJoinReply).why, "");
}

TEST_F(GroupsTest, TwoWhoSayYesAtOnceDoNotMissEachOther) {
    Visitor mia(world, "a"), tom(world, "b");
    welcome({&mia, &tom});
    tom.say(tom.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    for (const auto& [from, to] : {std::pair(&mia, &tom), std::pair(&tom, &mia)})
        from->say(from->info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{to->id, 1});
    const auto goes = [](Visitor& who) {
        const zantalia::GroupInvite asked(who.last<GroupNews>(MsgTag::kTagMessageInvite));
        who.say(who.info, MsgTag::kTagMessageJoinGroup, asked.answer(true));
        return who.last<GroupNews>(MsgTag::kTagMessageJoinReply).fElsewhere;
    };
    EXPECT_TRUE(goes(mia));
    EXPECT_FALSE(goes(tom));
}

TEST_F(GroupsTest, WhoHasLostHisRoomMaySayYesToWhoWasQuicker) {
    Visitor mia(world, "a"), tom(world, "b");
    welcome({&mia, &tom});
    for (const auto& [from, to] : {std::pair(&mia, &tom), std::pair(&tom, &mia)})
        from->say(from->info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{to->id, 1});
    const zantalia::GroupInvite his(mia.last<GroupNews>(MsgTag::kTagMessageInvite)),
        hers(tom.last<GroupNews>(MsgTag::kTagMessageInvite));
    mia.say(mia.info, MsgTag::kTagMessageJoinGroup, his.answer(true));
    tom.town->closed();
    step(40000);
    ASSERT_FALSE(world->person(tom.id)->room());
    tom.say(tom.info, MsgTag::kTagMessageJoinGroup, hers.answer(true));
    EXPECT_TRUE(tom.last<GroupNews>(MsgTag::kTagMessageJoinReply).fDone);
}

TEST_F(GroupsTest, WhoHasCompanyKeepsItAndReadsWhereAYesLeads) {
    Visitor mia(world, "a"), tom(world, "b"), noah(world, "c");
    welcome({&mia, &tom, &noah});
    const auto ask = [](Visitor& from, const Visitor& to) {
        from.say(from.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{to.id, 1});
    };
    const auto asked = [](const Visitor& one) {
        return zantalia::GroupInvite(one.last<GroupNews>(MsgTag::kTagMessageInvite));
    };
    ask(tom, mia);
    mia.say(mia.info, MsgTag::kTagMessageJoinGroup, asked(mia).answer(true));
    ask(noah, tom);
    EXPECT_FALSE(asked(tom).fElsewhere);
    for (Visitor* goes : {&noah, &tom}) {
        goes->say(goes->town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = goes == &noah ? "cafe" : "tailor"});
        EXPECT_TRUE(asked(tom).fElsewhere);
        EXPECT_EQ(asked(tom).room, "cafe");
        tom.heard.clear();
    }
    tom.say(tom.info, MsgTag::kTagMessageJoinGroup, zantalia::GroupInvite({{.userid = noah.id}}).answer(true));
    EXPECT_EQ(tom.last<GroupNews>(MsgTag::kTagMessageJoinReply).room, "cafe");
    EXPECT_EQ(mia.last<GroupMembers>(MsgTag::kTagMessageGroup).people.size(), 3u);
}

TEST_F(GroupsTest, TwoCompaniesBecomeOneUnlessTheyAreTooMany) {
    std::vector<std::unique_ptr<Visitor>> all;
    for (int i = 0; i <= zantalia::kMostInGroup; ++i) {
        all.push_back(std::make_unique<Visitor>(world, "device " + std::to_string(i)));
        welcome({all.back().get()});
    }
    const auto together = [&](std::size_t inviter, std::size_t guest) {
        Visitor &one = *all[inviter], &other = *all[guest];
        one.say(one.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{other.id, 1});
        const zantalia::GroupInvite asked(other.last<GroupNews>(MsgTag::kTagMessageInvite));
        other.say(other.info, MsgTag::kTagMessageJoinGroup, asked.answer(true));
        return other.last<GroupNews>(MsgTag::kTagMessageJoinReply).fDone;
    };
    const auto company = [&](std::size_t one) {
        return all[one]->last<GroupMembers>(MsgTag::kTagMessageGroup).people.size();
    };
    for (std::size_t guest : {1, 2, 3, 4}) EXPECT_TRUE(together(0, guest));
    for (std::size_t guest : {6, 7, 8}) EXPECT_TRUE(together(5, guest));
    EXPECT_FALSE(together(0, 5));
    EXPECT_EQ(company(1), 5u);
    EXPECT_EQ(company(6), 4u);
    all[4]->say(all[4]->info, *messageWith(MsgTag::kTagMessageLeaveGroup));
    EXPECT_TRUE(together(0, 5));
    EXPECT_EQ(company(1), 8u);
    EXPECT_EQ(company(6), 8u);
    all[1]->heard.clear();
    all[6]->say(all[6]->info, MsgTag::kTagMessageBlockRequest, UserStatus{all[1]->id, true});
    EXPECT_EQ(company(0), 7u);
    EXPECT_TRUE(all[1]->last(MsgTag::kTagMessageToast)) << "or he wouldn't know why his company goes on";
}

// Where her next program begins, she hasn't chosen: he isn't asked to come there.
TEST_F(GroupsTest, WhoseProgramBeginsAnewIsAskedBackToWhomSheHasLeft) {
    Visitor mia(world, "a"), tom(world, "b");
    welcome({&mia, &tom});
    mia.say(mia.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{tom.id, 1});
    const zantalia::GroupInvite asked(tom.last<GroupNews>(MsgTag::kTagMessageInvite));
    tom.say(tom.info, MsgTag::kTagMessageJoinGroup, asked.answer(true));
    mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"});
    for (const char* room : {"cafe", "tailor"}) {
        SCOPED_TRACE(room);
        const bool fElsewhere = room != std::string("cafe");
        mia.heard.clear(), tom.heard.clear();
        mia.beginAnew();
        mia.enter(room);
        EXPECT_EQ(mia.last<Whereabouts>(MsgTag::kTagMessageFollowMe).room, fElsewhere ? world->firstRoom() : "");
        EXPECT_FALSE(tom.last(MsgTag::kTagMessageFollowMe));
        if (fElsewhere) EXPECT_EQ(mia.last<GroupMembers>(MsgTag::kTagMessageGroup).people.size(), 2u);
    }
}

// Townspeople go home after a while, but not from whoever has just asked them.
TEST_F(GroupsTest, WhoIsAskedAgainStaysAnew) {
    Visitor mia(world, "a");
    welcome({&mia});
    const auto& people = world->people();
    const int neighbour = std::ranges::find_if(people, [](const auto& one) {
                              return !one.second->fPlayer && !one.second->fOnDuty;
                          })->first;
    const auto together = [&] { return world->person(mia.id)->fellows == 1; };
    const auto pass = [&](int minutes) {
        for (int i = 0; i < 2 * minutes; ++i) {
            step(30000);
            for (const auto& line : {mia.info, mia.town}) mia.say(line, *messageWith(MsgTag::kTagMessageAlive));
        }
    };
    const auto ask = [&] {
        mia.say(mia.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{neighbour, 1});
        step(3000);
    };
    ask();
    ASSERT_TRUE(together());
    pass(8);
    mia.say(mia.info, *messageWith(MsgTag::kTagMessageLeaveGroup));
    ask();
    pass(5);
    EXPECT_TRUE(together());
    pass(6);
    EXPECT_FALSE(together());

    ask();
    ASSERT_TRUE(together());
    mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "condos/condo1", .owner = mia.id});
    mia.say(mia.town, MsgTag::kTagMessageBootFlag, AboutUser{neighbour});
    EXPECT_FALSE(together()) << "who is sent home doesn't come along again";
}

TEST_F(GroupsTest, WhoIsBlockedDoesNotComeBackByWayOfAThirdOne) {
    Visitor mia(world, "a"), tom(world, "b"), noah(world, "c");
    welcome({&mia, &tom, &noah});
    const auto invite = [&](Visitor& whom) {
        noah.say(noah.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{whom.id, 1});
        return whom.last(MsgTag::kTagMessageInvite) != nullptr;
    };
    const auto join = [&](Visitor& who) {
        const zantalia::GroupInvite invitation(who.last<GroupNews>(MsgTag::kTagMessageInvite));
        who.say(who.info, MsgTag::kTagMessageJoinGroup, invitation.answer(true));
        return who.last<GroupNews>(MsgTag::kTagMessageJoinReply);
    };
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{tom.id, true});
    EXPECT_TRUE(invite(tom) && invite(mia));
    EXPECT_TRUE(join(mia).fDone);
    EXPECT_EQ(join(tom).why, world->texts().text("talk.group_blocked"));
    tom.heard.clear();
    account(tom).name = "Guest5592668";
    const auto notice = [&] { return noah.last<TextNews>(MsgTag::kTagMessageToast).text; };
    EXPECT_FALSE(invite(tom));
    EXPECT_EQ(notice(), world->texts().text("talk.group_blocked")) << "nobody has asked him";
    tom.say(tom.info, MsgTag::kTagMessageBlockRequest, UserStatus{noah.id, true});
    EXPECT_FALSE(invite(tom));
    EXPECT_EQ(notice(), world->texts().text("talk.no.group", {"Guest-668"}));
}

}  // namespace
}  // namespace localworld
