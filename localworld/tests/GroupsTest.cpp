#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

Ref<Message> aboutUser(MsgTag kind, int user, bool fJoin = false) {
    auto message = Message::makeMessage(kind);
    message->addInteger(Tag::kTagUser, user);
    if (fJoin) message->addBoolean(Tag::kTagJoin, true);
    return message;
}

struct GroupsTest : TownTest {};

TEST_F(GroupsTest, PeopleJoinFollowAndLeave) {
    {
        Visitor mia(world, "a"), tom(world, "b");
        for (Visitor* one : {&mia, &tom}) {
            one->signIn();
            one->enter();
        }
        mia.say(mia.info, *aboutUser(MsgTag::kTagMessageInvite, tom.id));
        auto invitation = tom.last(MsgTag::kTagMessageInvite);
        ASSERT_TRUE(invitation);
        EXPECT_EQ(invitation->getInteger(Tag::kTagUser), mia.id);
        EXPECT_FALSE(invitation->getBoolean(Tag::kTagNew));
        tom.say(tom.info, *aboutUser(MsgTag::kTagMessageJoinGroup, mia.id, true));
        EXPECT_TRUE(tom.last(MsgTag::kTagMessageJoinReply)->getBoolean(Tag::kTagStatus));
        EXPECT_EQ(mia.last(MsgTag::kTagMessageGroup)->getNumberChildren(), 2);
        const auto boost = [&] {  // company fills the meter of tokens faster
            return tom.last(MsgTag::kTagMessageNotification)
                ->getChildByTag(Tag::kTagVeskBoost)
                ->getInteger(Tag::kTagTotal);
        };
        EXPECT_EQ(boost(), 5);

        auto line = Message::makeMessage(MsgTag::kTagMessageSendGroupChat);
        line->addInteger(Tag::kTagUser, tom.id);
        line->addString(Tag::kTagText, "Where to?");
        mia.say(mia.info, *line);
        EXPECT_EQ(tom.last(MsgTag::kTagMessageReceivedGroupChat)->getInteger(Tag::kTagUser), mia.id);

        auto away = Message::makeMessage(MsgTag::kTagMessageChangeRoom);
        away->addString(Tag::kTagPlaceName, "cafe");
        mia.say(mia.town, *away);
        EXPECT_EQ(tom.last(MsgTag::kTagMessageFollowMe)->getString(Tag::kTagPlace), "cafe");

        mia.say(mia.info, *Message::makeMessage(MsgTag::kTagMessageLeaveGroup));
        EXPECT_TRUE(mia.last(MsgTag::kTagMessageLeaveGroup));
        EXPECT_EQ(tom.last(MsgTag::kTagMessageGroup)->getNumberChildren(), 0);
        EXPECT_EQ(boost(), 0);
    }
}

}  // namespace
}  // namespace localworld
