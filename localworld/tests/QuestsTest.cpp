#include "client/mail/Letter.h"
#include "client/model/UIFlag.h"
#include "client/quests/QuestMessages.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

using zantalia::QuestAction;
using zantalia::QuestNews;
using zantalia::QuestWish;

constexpr int kLamp = 101, kOwnName = 12, kMarlo = 97001, kLantern = 3521;

struct Player : Visitor {
    using Visitor::Visitor;
    void wish(int action, int quest = kLamp) {
        say(town, MsgTag::kTagMessageQuestAction, zantalia::QuestWishes{{quest, kMarlo, action}});
    }
    void tell(const std::string& deed) { say(town, MsgTag::kTagMessageQuestEvent, zantalia::QuestDeed{deed}); }
    void talkTo(int npc) { tell("npc(" + std::to_string(npc) + ",talk)"); }
    QuestNews news() const { return last<QuestNews>(MsgTag::kTagMessageQuestEvent); }
};

struct QuestsTest : TownTest {};

TEST_F(QuestsTest, AQuestIsTakenDoneAndPaidOnce) {
    Player mia(world);
    mia.signIn();
    mia.enter();
    mia.wish(QuestWish::kReward);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageQuestEvent)) << "nothing is paid in advance";
    mia.wish(QuestWish::kAccept);
    EXPECT_EQ(mia.news().hint, "npc(97003)");
    mia.talkTo(97002);
    EXPECT_EQ(mia.news().leg, 1) << "one after the other";
    mia.talkTo(97003);
    mia.talkTo(97002);
    EXPECT_EQ(mia.news().hint, "npc(97001)");

    const std::int64_t before = world->account(mia.id)->coins;
    mia.wish(QuestWish::kReward);
    mia.wish(QuestWish::kReward);
    EXPECT_EQ("coins " + std::to_string(world->account(mia.id)->coins - before),
              world->plan("quests")[0]["rewards"][0].text());
    EXPECT_EQ(mia.news().action, int(QuestAction::kActivated)) << "no quest is active any more";
    mia.say(mia.town, *Message::makeMessage(MsgTag::kTagMessageAvailableQuests));
    const auto offers = mia.last<zantalia::QuestOffers>(MsgTag::kTagMessageAvailableQuests);
    for (const zantalia::QuestOffer& one : offers.all) EXPECT_NE(one.offered, kLamp);
}

TEST_F(QuestsTest, NobodyElseAsksForANewcomerUntilHisFirstQuestIsDoneOrRefused) {
    const auto letters = [&](const Visitor& who) {
        return world->store().one("SELECT count(*) FROM letters WHERE receiver = ?", {who.id}).number();
    };
    world->accounts().fGuestsMustBeSaved = true;
    Player mia(world, "hers"), leo(world, "his");
    for (Player* who : {&mia, &leo}) {
        who->figure = "female2";
        who->signIn();
        who->enter();
        EXPECT_EQ(world->account(who->id)->picture, "female2");
        EXPECT_EQ(letters(*who), 0);
    }
    mia.wish(QuestWish::kDelete);
    EXPECT_GT(letters(mia), 0);
    mia.say(mia.info, MsgTag::kTagMessageSendInboxMessage, zantalia::WrittenLetter{leo.id, "", "Where are you?", true});
    EXPECT_EQ(leo.last<zantalia::InboxReply>(MsgTag::kTagMessageInbox).unread, 1) << "people may call him";

    leo.wish(QuestWish::kAccept);
    leo.talkTo(97003);
    leo.talkTo(97002);
    EXPECT_EQ(letters(leo), 1);
    leo.wish(QuestWish::kReward);
    EXPECT_GT(letters(leo), 1);

    // Nobody waits for who has gone on before he was asked, or whose program ended then.
    Player noah(world, "another"), ivy(world, "an old one");
    for (Player* who : {&noah, &ivy}) {
        who->figure = "female2";
        who->signIn();
        who->enter();
    }
    noah.enter("cafe");
    EXPECT_GT(letters(noah), 0);
    ivy.say(ivy.info, MsgTag::kTagMessageSetProperty,
            zantalia::SetProperty{.uiVisible = zantalia::UIFlag::ZorIntro.mask()});
    EXPECT_EQ(letters(ivy), 0);
    ivy.loseLines();
    ivy.program = 2;
    ivy.signIn(ivy.id);
    ivy.enter();
    EXPECT_GT(letters(ivy), 0);

    // It isn't enough to say that one has a name.
    leo.wish(QuestWish::kAccept, kOwnName);
    EXPECT_EQ(leo.news().hint, "save");
    leo.tell("save()");
    EXPECT_EQ(leo.news().hint, "save");
    // To have one is, though his program may never hear that it has worked.
    leo.page("ext/saveGuest", {{"avatarName", "Leo Lamp"}, {"email", "leo@example.com"}, {"password", "lamps"}});
    EXPECT_EQ(leo.news().hint, "npc(97001)");

    // Also for who hasn't said yes to Marlo before.
    mia.wish(QuestWish::kAccept);
    mia.talkTo(97003);
    mia.talkTo(97002);
    mia.wish(QuestWish::kReward);
    mia.page("ext/saveGuest", {{"avatarName", "Mia Wick"}, {"email", "mia@example.com"}, {"password", "lamps"}});
    EXPECT_EQ(mia.news().id, kOwnName);
    EXPECT_EQ(mia.news().hint, "npc(97001)");

    // It can't be taken again, so it can't be given up any more.
    mia.wish(QuestWish::kDelete, kOwnName);
    mia.wish(QuestWish::kReward, kOwnName);
    const auto isLantern = [](const Owned& thing) { return thing.item->id == kLantern; };
    EXPECT_EQ(std::ranges::count_if(world->accounts().owned(mia.id), isLantern), 1);
}

TEST_F(QuestsTest, WhatIsAskedForMayBeSpeltAnotherWay) {
    constexpr int kBoard = 104;
    Player mia(world);
    mia.signIn();
    mia.enter();
    mia.wish(QuestWish::kAccept, kBoard);
    mia.chat("A slice of cake!");
    EXPECT_EQ(mia.news().hint, "NULL");
    mia.chat("It says Plum-cake!");
    EXPECT_EQ(mia.news().hint, "npc(97002)");
}

}  // namespace
}  // namespace localworld
