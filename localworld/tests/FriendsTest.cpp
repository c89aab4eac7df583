#include "localworld/answers/answers.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

// How Tom's program sees Mia after what it has heard.
std::string miaAsSeenBy(Visitor& tom) {
    std::string seen = "no news";
    for (const Ref<Message>& message : tom.heard) {
        const MessageBody* mia = message->getChildByTag(Tag::kDBFriends);
        if (message->getTag() == MsgTag::kTagMessageFriends) {
            seen = !mia ? "no friend" : mia->getBoolean(Tag::kDBOnline) ? "online" : "away";
        } else if (message->getTag() == MsgTag::kTagMessageOnOffline) {
            seen = message->getBoolean(Tag::kTagStatus) ? "online" : "away";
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
            auto change = Message::makeMessage(MsgTag::kTagMessageSetProperty);
            change->addLong(Tag::kDBFlags, Long::fromInt(fHide));
            mia.say(mia.info, *change);
        };
        const auto come = [&](Visitor& one) {
            one.signIn(one.id);
            one.enter();
        };
        const auto tomAsks = [&](MsgTag kind) {
            auto question = Message::makeMessage(kind);
            question->addInteger(Tag::kTagUser, tom.id);
            question->addInteger(Tag::kTagFriend, mia.id);
            tom.say(tom.info, *question);
        };
        come(tom);
        come(mia);
        const struct {
            const char* what;
            std::function<void()> happens;
            std::string seen;
        } steps[] = {
            {"they become friends", [&] { befriend(*world, tom.id, mia.id); }, "online"},
            {"she hides, he looks", [&] { hide(true), tomAsks(MsgTag::kTagMessageFriends); }, "away"},
            {"she comes again", [&] { mia.info->closed(), mia.town->closed(), come(mia); }, "away"},
            {"she shows herself", [&] { hide(false); }, "online"},
            {"he has enough", [&] { tomAsks(MsgTag::kTagMessageDropFriend); }, "no friend"},
        };
        for (const auto& [what, happens, seen] : steps) {
            happens();
            EXPECT_EQ(miaAsSeenBy(tom), seen) << what;
        }
        EXPECT_FALSE(mia.last(MsgTag::kTagMessageFriends)->getBody().hasChildren()) << "she hears of it";
    }
}

TEST_F(FriendsTest, WhoAskedSomebodyIntoAFullFamilyHearsOfIt) {
    {
        Visitor tom(world, "tom"), mia(world, "mia"), noah(world, "noah");
        for (Visitor* one : {&tom, &mia, &noah}) {
            one->signIn();
            one->enter();
        }
        enum { kAsk = 1, kYes };
        const auto say = [](Visitor& from, const Visitor& to, int action) {
            auto request = Message::makeMessage(MsgTag::kTagMessageChildRequest);
            request->addInteger(Tag::kDBUserId, to.id);
            request->addInteger(Tag::kTagAction, action);
            from.say(from.info, *request);
            return from.last(MsgTag::kTagMessageChildRequest)->getBody().getKserror();
        };
        EXPECT_TRUE(say(tom, mia, kAsk).fSuccess());
        EXPECT_TRUE(say(tom, noah, kAsk).fSuccess());
        EXPECT_TRUE(say(mia, tom, kYes).fSuccess());
        EXPECT_EQ(say(noah, tom, kYes), Kserror::Full);
        const auto letters =
            world->store().rows("SELECT subject FROM letters WHERE receiver = ? AND sender = ?", {tom.id, noah.id});
        ASSERT_EQ(letters.size(), 1u);
        EXPECT_EQ(letters[0][0].text(), "Your family is full");
    }
}

}  // namespace
}  // namespace localworld
