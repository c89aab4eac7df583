#include "client/model/GroupInvite.h"
#include "client/party/meetings/MeetingRecord.h"
#include "client/world/DanceMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Crews.h"
#include "localworld/Economy.h"
#include "localworld/Relations.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using namespace std::string_literals;

using zantalia::DanceAction;
using zantalia::GroupMembers;
using zantalia::GroupNews;
using zantalia::MeetingInvite;
using zantalia::MeetingReply;

enum class Lasts { InRoom, InHisRoom, WhileHere, Always };

// Mia asks Tom.
struct Matter {
    const char* name;
    Lasts lasts;
    MsgTag tellsMia;  // how it went
    std::function<void(Visitor& mia, Visitor& tom)> ask;
    std::function<void(Visitor& mia, Visitor& tom, bool fYes)> answer;
    std::function<bool(Visitor& mia, Visitor& tom)> hasComeAbout;
};

struct AskedTest : TownTest {
    AskedTest() : TownTest(World::Town::Dazmora) {}

    bool has(const std::string& rows, const std::vector<Cell>& values) {
        return !world->store().one("SELECT 1 FROM " + rows, values).isNull();
    }

    const std::vector<Matter> matters{
        {"friendship, face to face", Lasts::InHisRoom, MsgTag::kTagMessageInstantFriendResponse,
         [](Visitor& mia, Visitor& tom) {
             mia.say(mia.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{tom.id});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             tom.say(tom.town, MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{mia.id, fYes});
         },
         [this](Visitor& mia, Visitor& tom) { return areFriends(*world, mia.id, tom.id); }},
        {"friendship, by letter", Lasts::Always, MsgTag::kTagMessageInbox,
         [](Visitor& mia, Visitor& tom) {
             mia.say(mia.info, MsgTag::kTagMessageFriendRequest, FriendRequest{.userid = mia.id, .friendid = tom.id});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             tom.say(tom.info, fYes ? MsgTag::kTagMessageFriendRequestAccept : MsgTag::kTagMessageFriendRequestDeny,
                     DropFriend{mia.id});
         },
         [this](Visitor& mia, Visitor& tom) { return areFriends(*world, mia.id, tom.id); }},
        {"a group", Lasts::WhileHere, MsgTag::kTagMessageToast,
         [](Visitor& mia, Visitor& tom) {
             mia.say(mia.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{tom.id, 1});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             GroupNews answer;
             answer.userid = mia.id;
             answer.fJoin = fYes;
             tom.say(tom.info, MsgTag::kTagMessageJoinGroup, answer);
         },
         [](Visitor&, Visitor& tom) { return tom.last<GroupMembers>(MsgTag::kTagMessageGroup).people.size() == 2; }},
        {"a crew", Lasts::Always, MsgTag::kTagMessageAcceptCrew,
         [this](Visitor& mia, Visitor& tom) {
             if (!crewMember(*world, mia.id).crew) {
                 changePurse(*world, world->person(mia.id)->account, 0, 100, "test");
                 mia.say(mia.info, MsgTag::kTagMessageCrewAdmin,
                         CrewAdmin{.action = 1, .name = "Owls " + std::to_string(mia.id)});
             }
             mia.say(mia.info, MsgTag::kTagMessageJoinCrew, JoinCrewReply{tom.id});
         },
         [this](Visitor& mia, Visitor& tom, bool fYes) {
             const int crew = crewMember(*world, mia.id).crew;
             tom.say(tom.info, MsgTag::kTagMessageAcceptCrew, CrewInviteAnswer{mia.id, crew, fYes});
         },
         [this](Visitor&, Visitor& tom) { return crewMember(*world, tom.id).crew != 0; }},
        {"a family", Lasts::Always, MsgTag::kTagMessageInbox,
         [](Visitor& mia, Visitor& tom) {
             mia.say(mia.info, MsgTag::kTagMessageChildRequest, ChildRequest{tom.id, 1});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             tom.say(tom.info, MsgTag::kTagMessageChildRequest, ChildRequest{mia.id, fYes ? 2 : 3});
         },
         [this](Visitor&, Visitor& tom) { return has("families WHERE child = ?", {tom.id}); }},
        {"a trade", Lasts::Always, MsgTag::kTagMessageInbox,
         [this](Visitor& mia, Visitor& tom) {
             constexpr int kHoodie = 3004;
             const int hoodie = world->accounts().give(tom.id, *world->catalogue().item(kHoodie)).rank;
             mia.say(mia.info, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom.id, .coins = 100, .asked = {{tom.id, kHoodie, hoodie}}});
         },
         [this](Visitor& mia, Visitor& tom, bool fYes) {
             const Cell offer = world->store().one("SELECT id FROM offers WHERE buyer = ?", {mia.id});
             tom.say(tom.info, MsgTag::kTagMessageTradeItems,
                     TradeItems{.id = Long::from64(offer.number()), .fAction = fYes});
         },
         [this](Visitor& mia, Visitor&) { return has("things WHERE player = ? AND item = 3004", {mia.id}); }},
        {"a date", Lasts::WhileHere, MsgTag::kTagMessageMeetingReply,
         [this](Visitor& mia, Visitor& tom) {
             changePurse(*world, world->person(mia.id)->account, 0, 10, "test");
             mia.say(mia.info, MsgTag::kTagMessageMeetingInvite, MeetingInvite{{kChocolates, 3, tom.id, mia.id}});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             MeetingReply reply{{kChocolates, 3, tom.id, mia.id}};
             reply.fAccepted = fYes;
             tom.say(tom.info, MsgTag::kTagMessageMeetingReply, reply);
         },
         [](Visitor&, Visitor& tom) { return tom.last<MeetingReply>(MsgTag::kTagMessageMeetingReply).fAccepted; }},
        {"a duel", Lasts::InRoom, MsgTag::kTagMessageDanceOffStatus,
         [](Visitor& mia, Visitor& tom) {
             mia.say(mia.town, MsgTag::kTagMessageDanceOffStatus, UserAction{tom.id, DanceAction::kAsk});
         },
         [](Visitor& mia, Visitor& tom, bool fYes) {
             tom.say(tom.town, MsgTag::kTagMessageDanceOffStatus,
                     UserAction{mia.id, fYes ? DanceAction::kAccept : DanceAction::kRefuse});
         },
         [](Visitor&, Visitor& tom) {
             return tom.last<UserAction>(MsgTag::kTagMessageDanceOffStatus).action == DanceAction::kStart;
         }},
    };
    static constexpr int kChocolates = 12001488;
};

TEST_F(AskedTest, AQuestionEndsOnceForBothWhateverEndsIt) {
    constexpr char kStreet[] = "arcadia-boardwalk-exterior";
    const auto go = [](Visitor& who, const char* room) {
        who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = room});
    };
    const auto elsewhereAndBack = [&](Visitor& who) { go(who, "cafe"), go(who, kStreet); };
    const auto signOut = [](Visitor& who) {
        for (const Ref<Connection>& line : {who.town, who.info}) line->closed();
        step(40000);  // nobody waits for him any longer
    };
    const auto block = [](Visitor& who, const Visitor& other) {
        who.say(who.info, MsgTag::kTagMessageBlockRequest, UserStatus{other.id, true});
    };
    using End = std::function<void(const Matter&, Visitor& mia, Visitor& tom)>;
    const struct {
        const char* name;
        Lasts endsAll;  // that last no longer
        bool fMiaHears;
        End happens;
    } ends[] = {
        {"he says no", Lasts::Always, true,
         [](const Matter& m, Visitor& mia, Visitor& tom) { m.answer(mia, tom, false); }},
        {"he blocks her", Lasts::Always, true, [&](auto&, Visitor& mia, Visitor& tom) { block(tom, mia); }},
        {"she blocks him", Lasts::Always, false, [&](auto&, Visitor& mia, Visitor& tom) { block(mia, tom); }},
        {"he leaves the room", Lasts::InHisRoom, true, [&](auto&, Visitor&, Visitor& tom) { elsewhereAndBack(tom); }},
        {"she leaves the room", Lasts::InRoom, false, [&](auto&, Visitor& mia, Visitor&) { elsewhereAndBack(mia); }},
        {"he signs out", Lasts::WhileHere, true, [&](auto&, Visitor&, Visitor& tom) { signOut(tom); }},
        {"she signs out", Lasts::WhileHere, false, [&](auto&, Visitor& mia, Visitor&) { signOut(mia); }},
    };
    int device = 0;
    for (const Matter& matter : matters) {
        for (const auto& end : ends) {
            SCOPED_TRACE(std::string(matter.name) + ": " + end.name);
            Visitor mia(world, "hers " + std::to_string(++device)), tom(world, "his " + std::to_string(device));
            welcome({&mia, &tom});
            matter.ask(mia, tom);
            for (Visitor* one : {&mia, &tom}) one->heard.clear();
            end.happens(matter, mia, tom);
            const bool fOver = matter.lasts <= end.endsAll;
            if (fOver && end.fMiaHears) EXPECT_TRUE(mia.last(matter.tellsMia)) << "she waits for nothing";
            for (Visitor* one : {&mia, &tom}) {
                if (world->person(one->id)) continue;
                one->signIn(one->id);
                one->enter();
            }
            matter.answer(mia, tom, true);
            EXPECT_EQ(matter.hasComeAbout(mia, tom), !fOver) << "by a yes after it";
        }
    }
}

// A phone has ended his program, or he takes another one. Whoever has asked waits for no answer that can't come.
TEST_F(AskedTest, WhoChangesProgramsIsAskedAgainWhatHeCanStillAnswer) {
    const std::string kStreet = "arcadia-boardwalk-exterior";
    int device = 0;
    for (const std::string& room : {kStreet, "cafe"s}) {
        for (const Matter& matter : matters) {
            if (matter.lasts == Lasts::Always) continue;
            SCOPED_TRACE(matter.name + " "s + room);
            Visitor mia(world, "hers " + std::to_string(++device)), tom(world, "his " + std::to_string(device));
            welcome({&mia, &tom});
            matter.ask(mia, tom);
            const Ref<Message> question = tom.heard.back();
            for (Visitor* one : {&mia, &tom}) one->heard.clear();
            ++tom.program;
            tom.arrived[0] = tom.arrived[1] = 0;
            tom.enter(room);
            const bool fOpen = matter.name == "a group"s || (matter.lasts == Lasts::InHisRoom && room == kStreet);
            EXPECT_EQ(std::ranges::count(tom.heard, question->getTag(), &Message::getTag), fOpen);
            EXPECT_EQ(mia.last(matter.tellsMia) == nullptr, fOpen);
            matter.answer(mia, tom, true);
            EXPECT_EQ(matter.hasComeAbout(mia, tom), fOpen);
        }
    }
}

// Then one yes is enough, and the other question is settled.
TEST_F(AskedTest, BothMayAskAndWhoeverWasRefusedMayAskAgain) {
    int device = 0;
    for (const Matter& matter : matters) {
        SCOPED_TRACE(matter.name);
        Visitor mia(world, "hers " + std::to_string(++device)), tom(world, "his " + std::to_string(device));
        welcome({&mia, &tom});
        matter.ask(mia, tom);
        matter.answer(mia, tom, false);
        EXPECT_FALSE(matter.hasComeAbout(mia, tom));
        world->store().run("DELETE FROM refusals");  // by letter not at once
        matter.ask(mia, tom);
        const bool fMutual = matter.lasts != Lasts::Always;
        if (fMutual) matter.ask(tom, mia);
        matter.answer(mia, tom, true);
        EXPECT_TRUE(matter.hasComeAbout(mia, tom));
        EXPECT_FALSE(has("asked WHERE ?1 IN (asker, asked)", {mia.id})) << "nothing is left open";
    }
}

}  // namespace
}  // namespace localworld
