#include "client/account/AccountMessages.h"
#include "client/directory/DirectoryEntry.h"
#include "client/model/FriendMessages.h"
#include "client/model/PlayerDetails.h"
#include "client/profile/ProfileEvents.h"
#include "client/protocol/ListQuery.h"
#include "localworld/Details.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/answers/Friends.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

// How Tom's program sees Mia after what it has heard.
std::string miaAsSeenBy(Visitor& tom) {
    std::string seen = "no news";
    for (const Ref<Message>& message : tom.heard) {
        if (message->getTag() == MsgTag::kTagMessageFriends) {
            const auto list = readRecord<FriendList>(*message).friends;
            seen = list.empty() ? "no friend" : list[0].fOnline ? "online" : "away";
        } else if (message->getTag() == MsgTag::kTagMessageOnOffline) {
            seen = readRecord<OnOffline>(*message).fOnline ? "online" : "away";
        }
    }
    tom.heard.clear();
    return seen;
}

struct FriendsTest : TownTest {};

TEST_F(FriendsTest, HearWhatIsTrueOfEachOther) {
    {
        Visitor tom(world, "tom"), mia(world, "mia");
        const auto hide = [&](bool fHide) {
            mia.say(mia.info, MsgTag::kTagMessageSetProperty, SetProperty{.flags = fHide});
        };
        const auto come = [&](Visitor& one) {
            one.signIn(one.id);
            one.enter();
        };
        come(tom);
        come(mia);
        const struct {
            const char* what;
            std::function<void()> happens;
            std::string seen;
        } steps[] = {
            {"they become friends", [&] { befriend(*world, tom.id, mia.id); }, "online"},
            {"she goes", [&] { mia.leave(); }, "away"},
            {"she is back", [&] { come(mia); }, "online"},
            {"she hides, he looks", [&] { hide(true), tom.ask(MsgTag::kTagMessageFriends, FriendsWish{tom.id}); },
             "away"},
            {"she comes again", [&] { mia.leave(), come(mia); }, "away"},
            {"she shows herself", [&] { hide(false); }, "online"},
            {"he has enough", [&] { tom.ask(MsgTag::kTagMessageDropFriend, DropFriend{mia.id}); }, "no friend"},
        };
        for (const auto& [what, happens, seen] : steps) {
            happens();
            EXPECT_EQ(miaAsSeenBy(tom), seen) << what;
        }
        EXPECT_EQ(mia.last<FriendList>(MsgTag::kTagMessageFriends).total, 0) << "she hears of it";
    }
}

TEST_F(FriendsTest, LearnNoMoreOfEachOtherThanTheyMay) {
    Visitor tom(world, "tom"), mia(world, "mia");
    welcome({&tom, &mia});
    for (const auto& [who, name] : {std::pair(&tom, "Annabel"), {&mia, "Ann"}}) {
        world->accounts().change(account(*who), [name = name](Account& changed) { changed.name = name; });
    }
    EXPECT_EQ(tom.answer<zantalia::FoundPeople>(MsgTag::kTagMessageFindFriend, FindFriend{"ann"}).userid, mia.id);

    befriend(*world, tom.id, mia.id);
    const auto go = [](Visitor& who, const char* room) {
        who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.type = "town", .room = room});
    };
    const auto isFound = [&] {
        tom.say(tom.info, MsgTag::kTagMessageGetLocation, AboutUser{mia.id});
        return tom.last<Whereabouts>(MsgTag::kTagMessageGetLocationReply).fOnline;
    };
    go(mia, "cafe");
    EXPECT_TRUE(isFound());
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{tom.id, true});
    EXPECT_FALSE(isFound());
    EXPECT_FALSE(areFriends(*world, tom.id, mia.id)) << "he may have said yes in that moment";
    go(tom, "cafe");
    EXPECT_TRUE(isFound()) << "she stands before him";
    go(tom, "arcadia-boardwalk-exterior");

    const auto homes = [&](const zantalia::ListQuery& wish) {
        return tom.answer<zantalia::DirectoryReply>(MsgTag::kTagMessageGetCondos, wish).result.value().entries;
    };
    const auto entry = [&] {
        const auto all = homes({.filter = {}, .size = 100});
        return *std::ranges::find(all, mia.id, &zantalia::DirectoryEntry::userID);
    };
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{tom.id, false});
    befriend(*world, tom.id, mia.id);
    const auto ofFriends = homes({.filter = {{{Tag::kDBFriends.getValue(), 1}}}, .size = 100});
    EXPECT_TRUE(ofFriends.size() == 1 && ofFriends[0].userID == mia.id) << "she hasn't furnished hers yet";
    mia.say(mia.info, MsgTag::kTagMessageUpdateDetails, UpdateDetails{.userid = mia.id, .description = "Hello!"});
    world->store().run("INSERT INTO pictures (player, name) VALUES (?, 'condo.jpg')", {mia.id});
    EXPECT_TRUE(entry().online && entry().description == "Hello!");
    mia.say(mia.info, MsgTag::kTagMessageSetUserRights,
            UserRightsWish{.change = RightChange{Setting::kPermissionViewProfile, 1}});
    mia.say(mia.info, MsgTag::kTagMessageSetProperty, SetProperty{.flags = 1});
    EXPECT_EQ(tom.last<FlagsNews>(MsgTag::kTagMessageNotification).userid, mia.id) << "his program hides her at once";
    EXPECT_FALSE(entry().online || entry().description != "");
    const auto details =
        tom.answer<zantalia::DetailsOf>(MsgTag::kTagMessageCharacterDetail, CharacterDetail{mia.id}).details;
    EXPECT_FALSE(details->isOnline.value() || details->description != "");
    EXPECT_TRUE(tom.answer<FriendList>(MsgTag::kTagMessageFriends, FriendsWish{mia.id}).friends.empty());
    tom.heard.clear();
    tellOthers(*world, *world->person(mia.id), true);
    EXPECT_FALSE(tom.last(MsgTag::kTagMessagePlayerInfo)) << "her new level";
}

TEST_F(FriendsTest, AreNotAskedOnceMore) {
    Visitor tom(world, "tom"), mia(world, "mia");
    welcome({&tom, &mia});
    const auto ask = [&] {
        tom.heard.clear();
        mia.say(mia.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{tom.id});
        return bool(tom.last(MsgTag::kTagMessageInstantFriendAsk));
    };
    EXPECT_TRUE(ask());
    tom.say(tom.town, MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{mia.id, true});
    EXPECT_FALSE(ask()) << "his yes is on its way to her";
}

TEST_F(FriendsTest, AreNotAskedByLetterAfterANo) {
    Visitor tom(world, "tom"), mia(world, "mia");
    welcome({&tom, &mia});
    const auto ask = [&](Visitor& from, const Visitor& to) {
        from.say(from.info, MsgTag::kTagMessageFriendRequest, FriendRequest{.friendid = to.id});
        const auto asked =
            from.answer<RelationshipReply>(MsgTag::kTagMessageRelationship, Relationship{from.id, to.id});
        return !asked.requests.empty() && asked.requests[0].status != kRefusedFriend;
    };
    EXPECT_TRUE(ask(mia, tom));
    tom.say(tom.info, MsgTag::kTagMessageFriendRequestDeny, DropFriend{mia.id});
    EXPECT_FALSE(ask(mia, tom));
    EXPECT_TRUE(ask(tom, mia)) << "he may change his mind";
    mia.say(mia.info, MsgTag::kTagMessageFriendRequestDeny, DropFriend{tom.id});
    EXPECT_FALSE(ask(tom, mia));
    EXPECT_TRUE(ask(mia, tom)) << "his no is over since he has asked her";
    tom.say(tom.info, MsgTag::kTagMessageFriendRequestAccept, DropFriend{mia.id});
    tom.say(tom.info, MsgTag::kTagMessageDropFriend, DropFriend{mia.id});
    EXPECT_TRUE(ask(mia, tom)) << "they have been friends since";
}

TEST_F(FriendsTest, AreNeverMoreThanTheListHolds) {
    Visitor tom(world, "tom"), mia(world, "mia");
    welcome({&tom, &mia});
    tom.say(tom.info, MsgTag::kTagMessageFriendRequest, FriendRequest{.friendid = mia.id});
    for (int i = 0; i < kMostFriends; ++i) {
        world->store().run("INSERT INTO friends VALUES (?1, ?2), (?2, ?1)", {tom.id, 1000000 + i});
    }
    mia.say(mia.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{.userid = tom.id});
    tom.say(tom.town, MsgTag::kTagMessageInstantFriendResponse, InstantFriendResponseReply{mia.id, true});
    EXPECT_FALSE(areFriends(*world, tom.id, mia.id));
    const std::string full = world->texts().text("talk.full", {world->account(mia.id)->name});
    EXPECT_EQ(tom.last<TextNews>(MsgTag::kTagMessageToast).text, full);
    EXPECT_EQ(mia.last<TextNews>(MsgTag::kTagMessageToast).text,
              world->account(tom.id)->name + " has no room for more friends.");
    EXPECT_FALSE(mia.last<InstantFriendResponseReply>(MsgTag::kTagMessageInstantFriendResponse).fFriends);
    tom.leave();
    mia.say(mia.info, MsgTag::kTagMessageFriendRequestAccept, DropFriend{tom.id});
    EXPECT_EQ(world->store().one("SELECT text FROM letters WHERE receiver = ? ORDER BY id DESC", {tom.id}).text(), full)
        << "he had asked by letter, and learns who has said yes";
    world->accounts().change(*world->accounts().find(tom.id), [](Account& changed) {
        changed.setMember(Membership::Resident, runtime::Clock::date() + 1000000);
    });
    befriend(*world, tom.id, mia.id);
    EXPECT_TRUE(areFriends(*world, tom.id, mia.id)) << "residents have room for more";
}

TEST_F(FriendsTest, FamiliesHearWhoHasNoPlaceAndWhoLeaves) {
    {
        Visitor tom(world, "tom"), mia(world, "mia"), noah(world, "noah");
        for (Visitor* one : {&tom, &mia, &noah}) {
            one->signIn();
            one->enter();
        }
        enum { kAsk = 1, kYes, kNo, kDropParent = 5 };
        const auto say = [](Visitor& from, const Visitor& to, int action) {
            from.say(from.info, MsgTag::kTagMessageChildRequest, ChildRequest{to.id, action});
            return from.last<StatusReply>(MsgTag::kTagMessageChildRequest).kserror;
        };
        EXPECT_TRUE(say(mia, noah, kAsk).fSuccess());
        EXPECT_TRUE(say(noah, mia, kNo).fSuccess());
        EXPECT_EQ(say(mia, noah, kAsk), Kserror::TooSoon) << "he isn't asked all day";
        EXPECT_TRUE(say(tom, mia, kAsk).fSuccess());
        EXPECT_TRUE(say(tom, noah, kAsk).fSuccess());
        EXPECT_TRUE(say(mia, tom, kAsk).fSuccess());
        EXPECT_TRUE(say(mia, tom, kYes).fSuccess());
        EXPECT_EQ(say(tom, mia, kYes), Kserror::WrongUser) << "she is his child by now";
        EXPECT_EQ(say(mia, tom, kAsk), Kserror::WrongUser);
        EXPECT_EQ(say(noah, tom, kYes), Kserror::Full);
        const auto lastLetter = [&](const Visitor& from) {
            return world->store()
                .one(
                    "SELECT subject FROM letters WHERE receiver = ? AND sender = ? ORDER BY id DESC", {tom.id, from.id})
                .text();
        };
        EXPECT_EQ(lastLetter(noah), "Your family is full");
        EXPECT_TRUE(say(mia, tom, kDropParent).fSuccess());
        EXPECT_EQ(lastLetter(mia), "No longer family");
        EXPECT_TRUE(say(tom, mia, kAsk).fSuccess());
        EXPECT_TRUE(say(mia, tom, kYes).fSuccess());
        mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{tom.id, true});
        EXPECT_EQ(lastLetter(mia), "No longer family");
        EXPECT_FALSE(world->store().one("SELECT 1 FROM letters WHERE receiver = ? AND system", {mia.id}).isNull())
            << "she hears it, too, but not from him";
        EXPECT_TRUE(say(noah, mia, kAsk).fSuccess()) << "whom she has blocked is her father no more";
        EXPECT_TRUE(say(mia, noah, kYes).fSuccess());
    }
}

}  // namespace
}  // namespace localworld
