#include <deque>

#include "localworld/Catalogue.h"
#include "localworld/games/RaceTrack.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Log.h"

namespace localworld {
namespace {

struct RacesTest : TownTest {
    RacesTest() {
        mia.signIn();
        mia.enter(RaceMessages::kPlace);
    }

    // What was wrong, if anything.
    static Kserror ask(Visitor& by, MsgTag kind, int lane) {
        by.say(by.town, *messageWith(kind, RaceWish{lane}));
        return by.last(kind)->getBody().getKserror();
    }
    static Kserror plant(Visitor& by, int lane) { return ask(by, RaceMessages::kCustomMessagePlaceFlag, lane); }
    static Kserror throwIce(Visitor& by, int lane) { return ask(by, RaceMessages::kCustomMessageFreeze, lane); }
    std::int64_t coins() { return world->accounts().find(mia.id)->coins; }
    int flag() const { return world->catalogue().item(RaceMessages::FlagItemIDs[0])->coins; }

    RaceStatus status() const { return readRecord<RaceStatus>(*mia.last(RaceMessages::kCustomMessageRaceStatus)); }
    RaceState state() const { return RaceMessages::stateOf(status().state); }
    RacerNews onLane(int lane) const { return status().racers[std::size_t(lane)]; }
    int freeLane() const {
        int lane = 0;
        while (onLane(lane).userid) ++lane;
        return lane;
    }

    Visitor mia{world};
};

TEST_F(RacesTest, AFlagIsPaidAndTheFirstTwoWin) {
    int paid[7] = {};
    for (int race = 0; race < 12; ++race) {
        while (state() != RaceState::PlaceBets) step(1000);
        const auto before = coins();
        const int lane = freeLane();
        EXPECT_EQ(plant(mia, lane), Kserror::Success);
        EXPECT_EQ(plant(mia, lane), Kserror::NotPossible);  // one for each
        EXPECT_EQ(coins(), before - flag());
        while (state() != RaceState::Started) step(1000);
        EXPECT_EQ(plant(mia, 5), Kserror::TooLate);
        while (state() != RaceState::Finished) step(1000);
        const int place = onLane(lane).place;
        paid[place] = int(coins() - before + flag());
        EXPECT_EQ(paid[place], place <= 2 ? status().prizes.at(std::size_t(place) - 1).coins : 0);
        step(1500);
    }
    EXPECT_GT(paid[1] + paid[2], 0);
}

// The others see no difference.
TEST_F(RacesTest, AChildRacesForNothing) {
    Visitor eve(world, "eve");
    eve.signIn();
    eve.enter(RaceMessages::kPlace);
    const auto seesPrizes = [](const Visitor& one) {
        const auto status = one.last<RaceStatus>(RaceMessages::kCustomMessageRaceStatus);
        EXPECT_NE(status.fFree, status.prizes.size() == 2);
        return !status.fFree;
    };
    world->accounts().change(*world->accounts().find(mia.id), [](Account& mia) { mia.setSaved(2018); });
    world->did(*world->person(mia.id), "save()");
    const auto before = coins();
    for (int race = 0, place = 0; place != 1; ++race) {
        ASSERT_LT(race, 100);
        const int lane = freeLane();
        EXPECT_EQ(plant(mia, lane), Kserror::Success);
        EXPECT_TRUE(seesPrizes(eve) && !seesPrizes(mia));
        while (state() != RaceState::Finished) step(1000);
        place = onLane(lane).place;
        while (state() != RaceState::PlaceBets) step(1000);
    }
    EXPECT_EQ(coins(), before) << "she has won";
}

TEST_F(RacesTest, IceHoldsTheOthersUp) {
    EXPECT_EQ(plant(mia, 0), Kserror::Success);
    EXPECT_EQ(throwIce(mia, 1), Kserror::UnexpectedError);  // nobody runs yet
    step(RaceTrack::kStartAfterFlag + 100);
    ASSERT_EQ(state(), RaceState::Started);
    const int finish = onLane(1).finishTime;
    EXPECT_EQ(throwIce(mia, 0), Kserror::InUse);  // one's own
    EXPECT_EQ(throwIce(mia, 1), Kserror::Success);
    EXPECT_EQ(onLane(1).finishTime, finish + RaceTrack::kFreezeTime);
    EXPECT_EQ(throwIce(mia, 2), Kserror::UnexpectedError);  // one cube for each
}

TEST_F(RacesTest, AllMeetAtTheSameTrack) {
    Visitor eve(world, "hostile");
    eve.signIn();
    eve.enter(RaceMessages::kPlace, eve.id);
    auto again = Message::makeMessage(MsgTag::kTagMessageChangeRoom);
    again->addString(Tag::kTagPlaceName, RaceMessages::kPlace);
    again->createChild(Tag::kTagDetails).addInteger(Tag::kTagLevel, 7);
    eve.say(eve.town, *again);
    EXPECT_EQ(world->person(eve.id)->room(), world->person(mia.id)->room());
    EXPECT_EQ(plant(eve, freeLane()), Kserror::Success);
    EXPECT_EQ(readRecord<FlagPlaced>(*mia.last(RaceMessages::kCustomMessagePlaceFlag)).userid, eve.id);
}

// Townspeople bet, too, and leave a lane free. Whoever goes gets his prize all the same.
TEST_F(RacesTest, ItRunsWithoutItsPlayers) {
    const auto before = coins();
    plant(mia, 0);
    step(RaceTrack::kStartAfterFlag - 1000);
    mia.say(mia.town, *Message::makeMessage(RaceMessages::kCustomMessageRaceStart));
    int flags = 0;
    for (int lane = 0; lane < RaceMessages::kLanes; ++lane) flags += onLane(lane).userid ? 1 : 0;
    EXPECT_EQ(flags, 4);
    mia.town->closed();
    EXPECT_EQ(coins(), before - flag());
    step(60000);
    EXPECT_EQ(world->store().one("SELECT count(*) FROM wagers").number(), 0);
    Visitor ben(world, "another");
    ben.signIn();
    ben.enter(RaceMessages::kPlace);
    EXPECT_EQ(plant(ben, 0), Kserror::Success);
}

TEST_F(RacesTest, AfterAFullDiskTheRaceEndsAndTheNextOneBegins) {
    plant(mia, 0);
    step(RaceTrack::kStartAfterFlag + 1000);
    runtime::setLogSink([](runtime::LogLevel, std::string_view) {});
    world->store().run("PRAGMA query_only = ON");
    step(30000);
    world->store().run("PRAGMA query_only = OFF");
    runtime::setLogSink({});
    step(30000);
    EXPECT_EQ(world->store().one("SELECT count(*) FROM wagers").number(), 0);
    EXPECT_EQ(plant(mia, freeLane()), Kserror::Success);
}

// While players are there who have none yet, townspeople leave a lane for each of them.
TEST_F(RacesTest, SixFriendsCanRaceTogether) {
    std::deque<Visitor> friends;
    for (const char* name : {"ben", "eve", "ida", "kim", "leo"}) {
        Visitor& one = friends.emplace_back(world, name);
        one.signIn();
        one.enter(RaceMessages::kPlace);
    }
    plant(mia, 0);
    step(RaceTrack::kStartAfterFlag - 1000);
    int lane = 1;
    for (Visitor& one : friends) EXPECT_EQ(plant(one, lane++), Kserror::Success) << lane;
}

TEST_F(RacesTest, WhoGoesElsewhereHearsHowHisCrabDid) {
    const auto letters = [&] {
        return world->store()
            .one("SELECT count(*) FROM letters WHERE receiver = ? AND text LIKE '%came in at%'", {mia.id})
            .number();
    };
    plant(mia, 0);
    mia.enter("cafe");
    step(60000);
    const auto tells = [](const Ref<Message>& heard) {
        return heard->getTag() == MsgTag::kTagMessageToast &&
               readRecord<TextNews>(*heard).text.find("came in at place") != std::string::npos;
    };
    EXPECT_EQ(std::ranges::count_if(mia.heard, tells), 1);
    EXPECT_EQ(letters(), 0);
    mia.enter(RaceMessages::kPlace);
    while (state() != RaceState::PlaceBets) step(1000);
    plant(mia, freeLane());
    world->signedOut(mia.id);
    step(60000);
    EXPECT_EQ(letters(), 1);
}

}  // namespace
}  // namespace localworld
