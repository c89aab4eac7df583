#include <gtest/gtest.h>

#include "client/contests/ContestRecord.h"
#include "client/protocol/ListQuery.h"
#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::ContestRecord;

struct ContestsTest : testing::Test {
    ContestsTest() {
        world->fDeveloper = true;
        mia.signIn();
        mia.enter();
    }
    ~ContestsTest() override {
        world.reset();
        runtime::Loop::get().reset();
        runtime::Clock::useRealTime();
    }
    std::vector<ContestRecord> contests() {
        const auto reply = mia.ask(*Message::makeMessage(MsgTag::kTagMessageGetContests, 1));
        std::vector<ContestRecord> all;
        for (const MessageBody* group : reply->children()) {
            for (const MessageBody* one : group->children()) all.push_back(readRecord<ContestRecord>(*one));
        }
        return all;
    }
    bool enter(int contest) {
        auto entry = Message::makeMessage(MsgTag::kTagMessageEnterContest, 1);
        entry->addInteger(Tag::kDBContestID, contest);
        mia.say(mia.info, *entry);
        return mia.last(MsgTag::kTagMessageEnterContest)->getBoolean(Tag::kDBStatus);
    }
    std::int64_t coins() { return world->person(mia.id)->account.coins; }

    static Ref<World> atAFullHour() {
        runtime::Clock::useTestTime(1766426400000);  // when fashion begins
        return runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
    }

    Ref<World> world = atAFullHour();
    Visitor mia{world};
};

TEST_F(ContestsTest, ThereIsAlwaysOneToEnterOneToVoteInAndSomeToLookBackAt) {
    const auto all = contests();
    ASSERT_EQ(all.size(), 10u);
    EXPECT_EQ(all[0].dbStatus, ContestRecord::kOpen);
    EXPECT_EQ(all[1].dbStatus, ContestRecord::kVoting);
    for (std::size_t i = 2; i < all.size(); ++i) {
        EXPECT_EQ(all[i].dbStatus, ContestRecord::kFinished);
        EXPECT_EQ(all[i].dbAlive, 2) << "the last round has two";
        EXPECT_GE(all[i].dbEntrants, 20);
    }
}

TEST_F(ContestsTest, OneEntersOncePaysOnceAndHasAPlaceInTheEnd) {
    const int contest = contests()[0].dbContestID;
    const std::int64_t before = coins();
    EXPECT_TRUE(enter(contest));
    EXPECT_FALSE(enter(contest)) << "a second time";
    EXPECT_FALSE(enter(contest - 1)) << "people vote there already";
    EXPECT_EQ(coins(), before - 20);
    mia.chat("/hour");
    mia.chat("/hour");
    zantalia::ListQuery query{.filter = {{{Tag::kDBContestID.getValue(), contest}}}, .start = 0, .size = 90, .sort = 2};
    auto asked = Message::makeMessage(MsgTag::kTagMessageGetHotPlayers, 1);
    writeRecord(asked->getBody(), query);
    const auto reply = mia.ask(*asked);
    const MessageBody* result = reply->getChildByTag(Tag::kTagResult);
    ASSERT_TRUE(result && result->getChild(0)->hasChildren());
    const int place = result->getChild(0)->getChild(0)->getInteger(Tag::kDBPosition);
    const auto entry = readRecord<zantalia::RankedEntry>(*result->getChild(1)->getChild(place - 1));
    EXPECT_EQ(entry.userID, mia.id);
    EXPECT_NE(world->store()
                  .one("SELECT 1 FROM letters WHERE receiver = ? AND subject != '' AND kind = 2", {mia.id})
                  .number(),
              0)
        << "a letter tells his place";
}

TEST_F(ContestsTest, WhatThreePeopleReportLeavesTheContest) {
    const int contest = contests()[0].dbContestID, before = contests()[0].dbEntrants;
    ASSERT_TRUE(enter(contest));
    const auto entry =
        world->store().one("SELECT id FROM contestEntries WHERE contest = ? AND player = ?", {contest, mia.id});
    for (const char* device : {"second", "third", "fourth"}) {
        EXPECT_EQ(contests()[0].dbEntrants, before + 1) << "until " << device;
        Visitor other(world, device);
        other.signIn();
        other.enter();
        auto report = Message::makeMessage(MsgTag::kTagMessageReportThis);
        report->addInteger(Tag::kTagType, 2);
        report->addLong(Tag::kTagTarget, Long::from64(entry.number()));
        other.say(other.info, *report);
        other.say(other.info, *report);
    }
    EXPECT_EQ(contests()[0].dbEntrants, before);
}

}  // namespace
}  // namespace localworld
