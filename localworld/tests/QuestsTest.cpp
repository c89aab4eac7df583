#include <gtest/gtest.h>

#include "client/quests/QuestStatus.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Clock.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::QuestAction;

constexpr int kLamp = 101, kOwnName = 12, kMarlo = 97001;

Ref<Message> wish(int action, int quest = kLamp) {
    auto message = Message::makeMessage(MsgTag::kTagMessageQuestAction);
    MessageBody& body = message->createChild(Tag::kTagQuest);
    body.addInteger(Tag::kTagID, quest);
    body.addInteger(Tag::kTagUser, kMarlo);
    body.addInteger(Tag::kTagAction, action);
    return message;
}

Ref<Message> talkTo(int npc) {
    auto message = Message::makeMessage(MsgTag::kTagMessageQuestEvent);
    message->addString(Tag::kTagAction, "npc(" + std::to_string(npc) + ",talk)");
    return message;
}

struct QuestsTest : testing::Test {
    QuestsTest() {
        runtime::Clock::useTestTime();
        world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
    }
    ~QuestsTest() override {
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    Ref<World> world;
};

TEST_F(QuestsTest, AQuestIsTakenDoneAndPaidOnce) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    enum { kAccept = 1, kReward = 4 };
    const auto last = [&] { return mia.last(MsgTag::kTagMessageQuestEvent)->getInteger(Tag::kTagAction); };
    mia.say(mia.town, *wish(kReward));
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageQuestEvent)) << "nothing is paid in advance";
    mia.say(mia.town, *wish(kAccept));
    EXPECT_EQ(mia.last(MsgTag::kTagMessageQuestEvent)->getString(Tag::kTagHint), "npc(97003)");
    mia.say(mia.town, *talkTo(97002));
    EXPECT_EQ(mia.last(MsgTag::kTagMessageQuestEvent)->getInteger(Tag::kTagLeg), 1) << "one after the other";
    mia.say(mia.town, *talkTo(97003));
    mia.say(mia.town, *talkTo(97002));
    EXPECT_EQ(mia.last(MsgTag::kTagMessageQuestEvent)->getString(Tag::kTagHint), "npc(97001)");

    const std::int64_t before = world->account(mia.id)->coins;
    mia.say(mia.town, *wish(kReward));
    mia.say(mia.town, *wish(kReward));
    EXPECT_EQ(world->account(mia.id)->coins, before + 60);
    EXPECT_EQ(last(), int(QuestAction::kActivated)) << "no quest is active any more";
    auto again = Message::makeMessage(MsgTag::kTagMessageAvailableQuests);
    mia.say(mia.town, *again);
    for (const MessageBody* child : mia.last(MsgTag::kTagMessageAvailableQuests)->children()) {
        EXPECT_NE(child->getInteger(Tag::kTagID), kLamp);
    }
}

TEST_F(QuestsTest, NobodyElseAsksForANewcomerUntilHisFirstQuestIsDoneOrRefused) {
    enum { kAccept = 1, kDelete, kReward = 4 };
    const auto letters = [&](const Visitor& who) {
        return world->store().one("SELECT count(*) FROM letters WHERE receiver = ?", {who.id}).number();
    };
    world->accounts().fGuestsMustBeSaved = true;
    Visitor mia(world, "hers"), leo(world, "his");
    for (Visitor* who : {&mia, &leo}) {
        who->figure = "female2";
        who->signIn();
        who->enter();
        EXPECT_EQ(world->account(who->id)->picture, "female2");
        EXPECT_EQ(letters(*who), 0);
    }
    mia.say(mia.town, *wish(kDelete));
    EXPECT_GT(letters(mia), 0);

    leo.say(leo.town, *wish(kAccept));
    leo.say(leo.town, *talkTo(97003));
    leo.say(leo.town, *talkTo(97002));
    EXPECT_EQ(letters(leo), 0);
    leo.say(leo.town, *wish(kReward));
    EXPECT_GT(letters(leo), 0);

    // It isn't enough to say that one has a name.
    leo.say(leo.town, *wish(kAccept, kOwnName));
    EXPECT_EQ(leo.last(MsgTag::kTagMessageQuestEvent)->getString(Tag::kTagHint), "save");
    auto claim = Message::makeMessage(MsgTag::kTagMessageQuestEvent);
    claim->addString(Tag::kTagAction, "save()");
    leo.say(leo.town, *claim);
    EXPECT_EQ(leo.last(MsgTag::kTagMessageQuestEvent)->getString(Tag::kTagHint), "save");
}

}  // namespace
}  // namespace localworld
