#include "client/model/ContestRecord.h"
#include "client/protocol/ListQuery.h"
#include "localworld/Contests.h"
#include "localworld/Dates.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

using zantalia::ContestRecord;

struct ContestsTest : TownTest {
    ContestsTest() {
        world->fDeveloper = true;
        welcome({&mia});
    }
    std::vector<ContestRecord> contests() {
        auto list = mia.answer<zantalia::ContestList>(MsgTag::kTagMessageGetContests, GetContests{3});
        std::vector<ContestRecord> all = list.open.contests;
        std::ranges::copy(list.closed.contests, std::back_inserter(all));
        return all;
    }
    bool enter(int contest) {
        mia.say(mia.info, MsgTag::kTagMessageEnterContest, zantalia::EnterContest{contest});
        return mia.last<zantalia::ContestEntered>(MsgTag::kTagMessageEnterContest).fIn;
    }
    std::int64_t coins() { return world->person(mia.id)->account.coins; }

    Visitor mia{world};
};

TEST_F(ContestsTest, ThereIsAlwaysOneToEnterOneToVoteInAndSomeToLookBackAt) {
    const auto all = contests();
    ASSERT_EQ(all.size(), 2u + Contests::kShown);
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
    EXPECT_FALSE(contests()[0].fEntered);
    EXPECT_TRUE(enter(contest));
    EXPECT_TRUE(contests()[0].fEntered);
    EXPECT_FALSE(enter(contest)) << "a second time";
    EXPECT_FALSE(enter(contest - 1)) << "people vote there already";
    EXPECT_EQ(coins(), before - world->plan("contests")["coins"].integer());
    mia.chat("/hour");
    mia.chat("/hour");
    const zantalia::ListQuery query{.filter = {{{Tag::kDBContestID.getValue(), contest}}}, .size = 90, .sort = 2};
    const auto result = mia.answer<zantalia::Ranking>(MsgTag::kTagMessageGetHotPlayers, query).result;
    ASSERT_EQ(result.own.places.size(), 1u);
    EXPECT_EQ(result.page.entries.at(std::size_t(result.own.places[0].position - 1)).userID, mia.id);
    EXPECT_NE(world->store()
                  .one("SELECT 1 FROM letters WHERE receiver = ? AND subject != '' AND kind = 2", {mia.id})
                  .number(),
              0)
        << "a letter tells his place";
}

TEST_F(ContestsTest, WhoLooksBackAtTheOldestStillSeesItAnHourLater) {
    const int oldest = contests().back().dbContestID;
    const auto places = [&] {
        const zantalia::ListQuery query{.filter = {{{Tag::kDBContestID.getValue(), oldest}}}, .size = 90, .sort = 2};
        return mia.answer<zantalia::Ranking>(MsgTag::kTagMessageGetHotPlayers, query).result.page.entries.size();
    };
    const std::size_t before = places();
    EXPECT_GT(before, 0u);
    mia.chat("/hour");
    EXPECT_EQ(places(), before);
}

TEST_F(ContestsTest, WhoWinsWhileHeIsAwayHasWonOnceHeIsBack) {
    const int contest = contests()[0].dbContestID;
    ASSERT_TRUE(enter(contest));
    world->store().run("UPDATE contestEntries SET charm = 10000 WHERE player = ?", {mia.id});
    mia.leave();
    step(3 * kHours);
    EXPECT_EQ(timesDone(*world, mia.id, "wins"), 0);
    mia.enter();
    EXPECT_EQ(timesDone(*world, mia.id, "wins"), 1);
    mia.enter("cafe");
    EXPECT_EQ(timesDone(*world, mia.id, "wins"), 1) << "once";
}

TEST_F(ContestsTest, WhatThreePeopleReportLeavesTheContest) {
    const int contest = contests()[0].dbContestID, before = contests()[0].dbEntrants;
    ASSERT_TRUE(enter(contest));
    const auto entry =
        world->store().one("SELECT id FROM contestEntries WHERE contest = ? AND player = ?", {contest, mia.id});
    const std::string phone = "192.168.1.7";
    const std::pair<const char*, std::string> people[] = {
        {"second", phone}, {"a guest of his", phone}, {"one more", phone}, {"third", "192.168.1.8"}, {"fourth", ""}};
    for (const auto& [device, from] : people) {
        EXPECT_EQ(contests()[0].dbEntrants, before + 1) << "until " << device;
        Visitor other(world, device);
        other.from = from;
        other.signIn();
        other.enter();
        const ReportThis report{.type = 2, .target = Long::from64(entry.number())};
        for (int twice = 0; twice < 2; ++twice) other.say(other.info, MsgTag::kTagMessageReportThis, report);
    }
    EXPECT_EQ(contests()[0].dbEntrants, before);
    EXPECT_TRUE(mia.last(MsgTag::kTagMessageToast)) << "she hears of it";

    // Who comes after it isn't taken for it.
    ASSERT_TRUE(enter(contest));
    Visitor late(world, "fifth");
    late.signIn();
    late.enter();
    late.say(late.info, MsgTag::kTagMessageReportThis, ReportThis{.type = 2, .target = Long::from64(entry.number())});
    EXPECT_EQ(contests()[0].dbEntrants, before + 1);
}

TEST_F(ContestsTest, FriendsWhoComeTogetherGetPopcornOnce) {
    Visitor tom(world, "second");
    welcome({&tom});
    for (Visitor* one : {&mia, &tom}) one->enter("districts/soho/catwalk");
    step(kMinutes);
    const auto isPopcorn = [](const Ref<Message>& news) {
        return news->getTag() == MsgTag::kTagMessageEcho &&
               readRecord<zantalia::Echo>(*news).text.starts_with("buyroom:");
    };
    for (const Visitor* one : {&mia, &tom}) EXPECT_EQ(std::ranges::count_if(one->heard, isPopcorn), 1);
}

TEST_F(ContestsTest, WhoComesToTheRunwayLateSeesHowLongThePairStays) {
    Visitor tom(world, "second");
    welcome({&tom});
    mia.enter("districts/soho/catwalk");
    step(17000);  // the first pair has come after five seconds
    tom.enter("districts/soho/catwalk");
    const auto pair = tom.last<zantalia::Candidates>(MsgTag::kTagMessageGetCandidates);
    EXPECT_NEAR(pair.secondsLeft.value_or(0), 8, 1);

    const std::vector<zantalia::Entrant> entrants = pair.pairs.at(0).entrants;
    const auto charm = [&] {
        return world->store()
            .one("SELECT charm FROM contestEntries WHERE id = ?", {entrants.at(0).entryID.to64()})
            .number();
    };
    const std::int64_t before = charm();
    for (const zantalia::Entrant& one : entrants) {
        const zantalia::ContestVote vote{.userid = tom.id, .plus = zantalia::VotedEntry(one.entryID)};
        tom.say(tom.town, MsgTag::kTagMessageVoteInContest, zantalia::ContestVotes{pair.contest, true, {vote}});
    }
    EXPECT_LT(charm(), before) << "he has changed his mind";
}

TEST_F(ContestsTest, NobodyReadsTheTitlesOfWhomHeHasBlocked) {
    constexpr const char* kTitle = "Half past nine";
    Visitor tom(world, "second");
    welcome({&tom});
    const int contest = contests()[0].dbContestID;
    tom.say(tom.info, MsgTag::kTagMessageEnterContest, zantalia::EnterContest{contest});
    world->store().run("UPDATE contestEntries SET caption = ? WHERE player = ?", {kTitle, tom.id});
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{tom.id, true});
    mia.chat("/hour");
    for (Visitor* one : {&mia, &tom}) one->enter("districts/soho/catwalk");
    step(kMinutes);
    mia.chat("/hour");
    for (Visitor* one : {&mia, &tom}) {
        const std::string title = one == &mia ? "" : kTitle;
        std::vector<std::string> seen;
        for (const Ref<Message>& news : one->heard) {
            if (news->getTag() != MsgTag::kTagMessageGetCandidates) continue;
            const auto shown = readRecord<zantalia::Candidates>(*news);
            for (const zantalia::Entrant& entrant : shown.pairs.at(0).entrants) {
                if (entrant.userid == tom.id) seen.push_back(entrant.caption);
            }
        }
        ASSERT_FALSE(seen.empty()) << "who takes part comes to see himself";
        EXPECT_EQ(seen[0], title) << "on the runway";
        const zantalia::ListQuery query{.filter = {{{Tag::kDBContestID.getValue(), contest}}}, .size = 90, .sort = 2};
        const auto ranking = one->answer<zantalia::Ranking>(MsgTag::kTagMessageGetHotPlayers, query).result.page;
        const auto his = std::ranges::find(ranking.entries, tom.id, &zantalia::RankedEntry::userID);
        ASSERT_NE(his, ranking.entries.end());
        EXPECT_EQ(his->description, title) << "in the ranking";
    }
}

}  // namespace
}  // namespace localworld
