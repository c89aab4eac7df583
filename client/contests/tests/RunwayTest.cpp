#include "client/boot/Interface.h"
#include "client/contests/runway/Catwalk.h"
#include "client/contests/runway/RoomInventory.h"
#include "client/core/PlayerReset.h"
#include "client/model/Pcache.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MsgSource.h"
#include "client/ui/SpriteHelper.h"
#include "client/world/tests/WorldClientTest.h"
#include "localworld/Contests.h"
#include "localworld/Economy.h"
#include "runtime/StoredValues.h"

namespace zantalia {
namespace {

// On the runway, with the world's first pair on show. What the player sends stays here.
struct RunwayTest : WorldClientTest {
    RunwayTest() {
        server->on(MsgTag::kTagMessageVoteInContest, [this](localworld::Connection&, const Message& vote) {
            const ContestVote cast = readRecord<ContestVotes>(vote).votes.at(0);
            votes.push_back(cast.plus ? cast.plus->id.to64() : 0);
        });
        server->on(MsgTag::kTagMessageRoomActivity, [this](localworld::Connection&, const Message& activity) {
            scores.push_back(readRecord<RoomActivity>(activity).score.value_or(0));
        });
        visit("districts/soho/catwalk");
    }

    void tap(const char* name) {
        DisplayObject* button = SpriteHelper::getByName(world.get(), name);
        ASSERT_TRUE(button) << name;
        stage->click(button->bounds(nullptr).center());
        step(100);
    }
    static int contest() { return int(Clock::date() / localworld::Contests::kEvery) - 1; }  // that people vote on
    void showPair(int ofContest, int pairs, std::int64_t left) {
        const auto entry = [](std::int64_t id) {
            return Entrant{
                .userid = 97001, .entryID = Long::from64(id), .entryName = "?", .caption = "", .entryURL = "entries/1"};
        };
        server->person(me)->town->send(*messageWith(
            MsgTag::kTagMessageGetCandidates, Candidates{ofContest, pairs, {{{entry(left), entry(left + 1)}}}}));
        step(200);
    }

    std::vector<std::int64_t> votes;
    std::vector<int> scores;
};

TEST_F(RunwayTest, OneMayChangeOnesMindButScoresOnceForEachPair) {
    tap("vote.left");
    tap("vote.right");
    ASSERT_EQ(votes.size(), 2u);
    EXPECT_NE(votes[0], votes[1]);
    tap("vote.neither");
    tap("vote.neither");
    EXPECT_EQ(votes.size(), 3u) << "a second tap at once is none";
    EXPECT_EQ(votes[2], 0);
    EXPECT_EQ(scores, std::vector{50});
    step(24000);
    tap("vote.left");
    EXPECT_EQ(scores, (std::vector{50, 100}));
}

TEST_F(RunwayTest, OnlyAPairOfThisContestTakesTheStage) {
    constexpr std::int64_t kNew = 77;
    const struct {
        int contest, pairs;
        bool fShown;
        const char* why;
    } cases[] = {{contest() - 1, 1, false, "another contest"},
                 {contest(), 2, false, "two pairs at once"},
                 {contest(), 1, true, "the next pair"}};
    for (const auto& one : cases) {
        showPair(one.contest, one.pairs, kNew);
        tap("vote.left");
        ASSERT_FALSE(votes.empty()) << one.why;
        EXPECT_EQ(votes.back() == kNew, one.fShown) << one.why;
    }
}

TEST_F(RunwayTest, APackThatIsPaidIsThereHoweverTheServerSaysSo) {
    const auto info = make<InfoMessageHandler>();
    const auto startup = make<Startup>(info.get());
    step(3000);
    Pcache::ensurePlayer({me}, nullptr, true);
    step(1000);
    const auto hear = [this](MsgTag kind, Kserror status) {
        const auto news = messageWith(kind, SentFrom{MsgSource::kSourceCatwalk});
        writeRecord(news->getBody(), AboutUser{me});
        writeRecord(news->getBody(), StatusReply{status});
        server->person(me)->town->send(*news);
        step(200);
    };
    hear(MsgTag::kTagMessageItemInfo, Kserror::Success);
    DisplayObject* row = SpriteHelper::getByName(world.get(), "tomato_btn");
    ASSERT_TRUE(row);
    auto& bar = dynamic_cast<CatwalkInventory&>(*row->parent());
    bar.showExpanded();
    const auto tomatoes = [](const CatwalkInventory& of) {
        return of.getItemByID(CatwalkInventory::kTomatoItemID)->count;
    };
    const struct {
        MsgTag answer;
        Kserror status;
        int paid, count;
    } cases[] = {{MsgTag::kTagMessageBuyItems, Kserror::Success, 0, 5},
                 {MsgTag::kTagMessagePlayerInfo, Kserror::Success, 1, 10},
                 {MsgTag::kTagMessageBuyItems, Kserror::TooSoon, 0, 10}};
    for (const auto& one : cases) {
        tap("buy.tomato_btn");
        SpriteModal::closeAll();
        const int before = tomatoes(bar);
        bar.dispatchEvent(Event(RoomInventory::kEventBuyItem));  // he has agreed
        runtime::StoredValues::forgetAll();
        EXPECT_EQ(tomatoes(*make<CatwalkInventory>()), before + 5) << "if he leaves, or the program breaks";
        hear(MsgTag::kTagMessagePlayerInfo, Kserror::Success);
        EXPECT_FALSE(bar.canBuy()) << "that is no answer";
        localworld::changePurse(*server, *server->accounts().find(me), 0, -one.paid, "test");
        hear(one.answer, one.status);
        EXPECT_EQ(tomatoes(bar), one.count);
        EXPECT_TRUE(bar.canBuy());
        SpriteModal::closeAll();
        bar.showExpanded();
    }
}

TEST_F(RunwayTest, WhoSignsOutFindsHisRosesWhenHeIsBack) {
    const auto rosesOf = [](int userid, int more) {
        PlayerReset::run();
        Interface::setDefaultUserID(userid);
        const auto bar = make<CatwalkInventory>();
        RoomItem& rose = *bar->getItemByID(CatwalkInventory::kRoseItemID);
        bar->change(rose, more);
        return rose.count;
    };
    EXPECT_EQ(rosesOf(me, 5), 5);
    EXPECT_EQ(rosesOf(me + 1, 0), 0);
    EXPECT_EQ(rosesOf(me, -1), 4);
    EXPECT_EQ(rosesOf(me, 0), 4);
}

}  // namespace
}  // namespace zantalia
