#include <gtest/gtest.h>

#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/answers/Mail.h"
#include "localworld/answers/answers.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

struct MailTest : testing::Test {
    MailTest() {
        runtime::Clock::useTestTime();
        world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
    }
    ~MailTest() override {
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    // With an empty box: what newcomers are sent is read and gone.
    void arrive(Visitor& who) {
        who.signIn();
        who.enter();
        EXPECT_EQ(box(who).size(), 2u);
        world->store().run("DELETE FROM letters WHERE receiver = ?", {who.id});
    }
    static Ref<Message> letter(int to, const std::string& text, bool fPrivate) {
        auto message = Message::makeMessage(MsgTag::kTagMessageSendInboxMessage);
        message->addInteger(Tag::kTagToPlayer, to);
        message->addString(Tag::kDBMessage, text);
        message->addBoolean(Tag::kTagEmail, fPrivate);
        return message;
    }
    static std::vector<std::string> texts(const Message& reply) {
        std::vector<std::string> found;
        for (const MessageBody* child : reply.children()) {
            if (child->getTag() == Tag::kDBEmail) found.push_back(child->getString(Tag::kDBMessage));
        }
        return found;
    }
    std::vector<std::string> box(Visitor& who) {
        auto open = Message::makeMessage(MsgTag::kTagMessageInbox, 1);
        open->addInteger(Tag::kTagSize, 20);
        who.say(who.info, *open);
        return texts(*who.last(MsgTag::kTagMessageInbox));
    }

    Ref<World> world;
};

TEST_F(MailTest, LettersAreForTheirReaderAndCommentsForAll) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    mia.say(mia.info, *letter(noah.id, "Only for you", true));
    mia.say(mia.info, *letter(noah.id, "For everybody", false));
    EXPECT_EQ(noah.last(MsgTag::kTagMessageInbox)->getInteger(Tag::kTagUnread), 1) << "told at once";
    EXPECT_EQ(box(noah), std::vector<std::string>{"Only for you"});
    EXPECT_TRUE(box(mia).empty());

    mia.say(mia.info, *messageWith(MsgTag::kTagMessageComments, CommentsWish{.userid = noah.id, .count = 16}, 3));
    EXPECT_EQ(texts(*mia.last(MsgTag::kTagMessageComments)), std::vector<std::string>{"For everybody"});

    // Nobody empties another one's box.
    const MessageBody* first = noah.last(MsgTag::kTagMessageInbox)->getChildByTag(Tag::kDBEmail);
    auto remove = Message::makeMessage(MsgTag::kTagMessageMessagesDeleted);
    remove->addInteger(Tag::kDBUserId, noah.id);
    remove->createChild(Tag::kTagEmail).addLong(Tag::kTagID, first->getLong(Tag::kDBEmailID));
    mia.say(mia.info, *remove);
    EXPECT_EQ(box(noah).size(), 1u);
    noah.say(noah.info, *remove);
    EXPECT_TRUE(box(noah).empty());
}

TEST_F(MailTest, InhabitantsAnswerAfterAMinute) {
    Visitor mia(world);
    arrive(mia);
    mia.say(mia.info, *letter(97001, "Whose cat is that?", true));
    EXPECT_TRUE(box(mia).empty());
    runtime::Loop::get().step(61000);
    ASSERT_EQ(box(mia).size(), 1u);
    EXPECT_NE(box(mia)[0].find("She owns the square"), std::string::npos);
}

TEST_F(MailTest, KindWordsMakePopularOnceADay) {
    Visitor mia(world), noah(world, "his device");
    arrive(mia);
    arrive(noah);
    for (int comment = 0; comment < 2; ++comment) mia.say(mia.info, *letter(noah.id, "Nice hat!", false));
    mia.say(mia.info, *letter(mia.id, "I like me", false));
    EXPECT_EQ(popularity(*world, noah.id), 2);
    noteKindness(*world, mia.id, noah.id, Kindness::Present);
    runtime::Clock::useTestTime(runtime::Clock::date() + kDays);
    mia.say(mia.info, *letter(noah.id, "The same hat!", false));
    EXPECT_EQ(popularity(*world, noah.id), 2 + 5 + 2);
    EXPECT_EQ(popularity(*world, mia.id), 0);
}

}  // namespace
}  // namespace localworld
